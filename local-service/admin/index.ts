import { officeEndpoints } from './offices'

export const adminArea = [...officeEndpoints]
