import { numberListEndpoints } from './numberLists'

export const contactsArea = [...numberListEndpoints]
