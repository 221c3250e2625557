import { tagEndpoints } from './tags'

export const contentArea = [...tagEndpoints]
