import type { EditorParams, Loaders } from '@/app/navigation/routes'
import type { CannedMessageRecord } from '@/services/cannedMessages'
import type { CustomField } from '@/services/customFields'
import type { ShortCodeKeyword } from '@/services/keywords'
import type { MediaFile } from '@/services/mediaLibrary'
import type { CustomerTag } from '@/services/records'

declare module '@/app/navigation/routes' {
  interface Routes {
    CannedMessage: undefined
    AddCannedMessage: { forWhat: 'EDIT' | 'COPY'; data: CannedMessageRecord } | undefined
    CustomerTags: undefined
    AddTag:
      | { forWhat: 'ADD_TAG'; tagData?: undefined }
      | { forWhat: 'VIEW_TAG' | 'EDIT_TAG' | 'COPY_TAG'; tagData: CustomerTag }
    MediaLibrary: undefined
    AddMedia: EditorParams<MediaFile>
    CustomFields: undefined
    AddCustomField: EditorParams<CustomField>
    ShortcodeKeywords: undefined
    AddShortcode: EditorParams<ShortCodeKeyword>
    CompanyProfile: undefined
  }
}

export const contentScreens = {
  CannedMessage: async () => (await import('./canned/CannedMessage')).CannedMessage,
  AddCannedMessage: async () => (await import('./canned/AddCannedMessage')).AddCannedMessage,
  CustomerTags: async () => (await import('./tags/CustomerTags')).CustomerTags,
  AddTag: async () => (await import('./tags/AddTag')).AddTag,
  MediaLibrary: async () => (await import('./media/MediaLibrary')).MediaLibrary,
  AddMedia: async () => (await import('./media/AddMedia')).AddMedia,
  CustomFields: async () => (await import('./customFields/CustomFields')).CustomFields,
  AddCustomField: async () => (await import('./customFields/AddCustomField')).AddCustomField,
  ShortcodeKeywords: async () => (await import('./keywords/ShortcodeKeywords')).ShortcodeKeywords,
  AddShortcode: async () => (await import('./keywords/AddShortcode')).AddShortcode,
  CompanyProfile: async () => (await import('./CompanyProfile')).CompanyProfile,
} satisfies Loaders
