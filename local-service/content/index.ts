import { companyProfileEndpoints } from './companyProfile'
import { customFieldEndpoints } from './customFields'
import { keywordEndpoints } from './keywords'
import { tagEndpoints } from './tags'

export const contentArea = [...companyProfileEndpoints, ...customFieldEndpoints, ...keywordEndpoints, ...tagEndpoints]
