import { activityEndpoints } from './activity'
import { billingEndpoints } from './billing'
import { forwardingEndpoints } from './forwarding'
import { officeEndpoints } from './offices'

export const adminArea = [...activityEndpoints, ...billingEndpoints, ...forwardingEndpoints, ...officeEndpoints]
