import { fundEndpoints } from './funds'

export const blastsArea = [...fundEndpoints]
