import type { EditorParams, Loaders } from '@/app/navigation/routes'
import type { CustomField } from '@/services/customFields'
import type { ShortCodeKeyword } from '@/services/keywords'

declare module '@/app/navigation/routes' {
  interface Routes {
    CustomFields: undefined
    AddCustomField: EditorParams<CustomField>
    ShortcodeKeywords: undefined
    AddShortcode: EditorParams<ShortCodeKeyword>
    CompanyProfile: undefined
  }
}

export const contentScreens = {
  CustomFields: async () => (await import('./customFields/CustomFields')).CustomFields,
  AddCustomField: async () => (await import('./customFields/AddCustomField')).AddCustomField,
  ShortcodeKeywords: async () => (await import('./keywords/ShortcodeKeywords')).ShortcodeKeywords,
  AddShortcode: async () => (await import('./keywords/AddShortcode')).AddShortcode,
  CompanyProfile: async () => (await import('./CompanyProfile')).CompanyProfile,
} satisfies Loaders
