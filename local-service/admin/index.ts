import { activityEndpoints } from './activity'
import { billingEndpoints } from './billing'
import { dataFileEndpoints } from './dataFiles'
import { forwardingEndpoints } from './forwarding'
import { officeEndpoints } from './offices'
import { userEndpoints } from './users'

export const adminArea = [
  ...activityEndpoints,
  ...billingEndpoints,
  ...dataFileEndpoints,
  ...forwardingEndpoints,
  ...officeEndpoints,
  ...userEndpoints,
]
