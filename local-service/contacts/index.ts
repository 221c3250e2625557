import { contactListEndpoints } from './contactLists'
import { numberListEndpoints } from './numberLists'
import { searchEndpoints } from './search'

export const contactsArea = [...contactListEndpoints, ...numberListEndpoints, ...searchEndpoints]
