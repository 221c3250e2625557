import { pushEndpoints } from './push'

export const deviceArea = [...pushEndpoints]
