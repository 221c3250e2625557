import { cannedMessageEndpoints } from './cannedMessages'
import { companyProfileEndpoints } from './companyProfile'
import { customFieldEndpoints } from './customFields'
import { keywordEndpoints } from './keywords'
import { mediaLibraryEndpoints } from './library'
import { placeholderEndpoints } from './placeholders'
import { tagEndpoints } from './tags'

export const contentArea = [
  ...cannedMessageEndpoints,
  ...mediaLibraryEndpoints,
  ...placeholderEndpoints,
  ...companyProfileEndpoints,
  ...customFieldEndpoints,
  ...keywordEndpoints,
  ...tagEndpoints,
]
