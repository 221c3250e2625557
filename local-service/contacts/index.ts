import { numberListEndpoints } from './numberLists'
import { searchEndpoints } from './search'

export const contactsArea = [...numberListEndpoints, ...searchEndpoints]
