import { forwardingEndpoints } from './forwarding'
import { officeEndpoints } from './offices'

export const adminArea = [...forwardingEndpoints, ...officeEndpoints]
