import { contactListEndpoints } from './contactLists'
import { contactEndpoints } from './contacts'
import { entryEndpoints } from './entries'
import { importEndpoints } from './import'
import { numberListEndpoints } from './numberLists'
import { searchEndpoints } from './search'

export const contactsArea = [
  ...contactEndpoints,
  ...contactListEndpoints,
  ...entryEndpoints,
  ...importEndpoints,
  ...numberListEndpoints,
  ...searchEndpoints,
]
