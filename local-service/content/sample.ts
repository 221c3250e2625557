import { harborLaneId } from '../session/sample'

type SampleFile = { id: number; fileName: string; displayName: string; description?: string; isPublished?: boolean }

/** The media libraries by account. The files themselves are in local-service/files. */
export const sampleLibrary: Record<string, SampleFile[]> = {
  [harborLaneId]: [
    { id: 301, fileName: 'office-hours.png', displayName: 'Office hours' },
    { id: 302, fileName: 'parking-map.png', displayName: 'Where to park', description: 'Harbor Lane office' },
    { id: 303, fileName: 'tax-season.png', displayName: 'Tax season flyer', isPublished: true },
    { id: 304, fileName: 'happy-birthday.png', displayName: 'Birthday card', isPublished: true },
    { id: 305, fileName: 'tip-sheet.pdf', displayName: 'Tip sheet', description: 'For new clients' },
    { id: 306, fileName: 'form-w2.jpg', displayName: 'What a W-2 looks like' },
    { id: 307, fileName: 'harbor-lane.vcf', displayName: 'Our contact card' },
  ],
  48377: [{ id: 321, fileName: 'happy-birthday.png', displayName: 'Birthday card' }],
  48590: [{ id: 331, fileName: 'poodle.jpg', displayName: 'Summer cut' }],
}

type SampleCanned = {
  id: number
  name: string
  text: string
  fileIds?: string
  uses?: number
  permission?: 'Private'
  isPublished?: boolean
}

export const sampleCannedMessages: Record<string, SampleCanned[]> = {
  [harborLaneId]: [
    {
      id: 401,
      name: 'Directions',
      text: 'Hi <FIRST_NAME>, you can park right behind our <OFFICE_NAME> office. Here is a map.',
      fileIds: '302',
      uses: 41,
    },
    {
      id: 402,
      name: 'Documents received',
      text: 'Thanks, <FIRST_NAME>! We have your documents and will be in touch within two days.',
      uses: 128,
      isPublished: true,
    },
    {
      id: 403,
      name: 'Office hours',
      text: 'We are open on weekdays from 9 to 5, and on Saturdays from 9 to 1.',
      fileIds: '301',
      uses: 17,
    },
    {
      id: 404,
      name: 'Welcome',
      text: 'Welcome to <COMPANY_NAME>, <FIRST_NAME>! Save our contact card and have a look at the tip sheet before we meet for the first time.',
      fileIds: '307,305',
      uses: 9,
    },
    { id: 405, name: 'Call me', text: 'Could you call me at <OFFICE_PHONE>?', permission: 'Private' },
  ],
  48377: [{ id: 421, name: 'Check-up due', text: 'Hi <FIRST_NAME>, your check-up is due. When suits you?', uses: 63 }],
  48590: [{ id: 431, name: 'Ready for pickup', text: 'All done, <FIRST_NAME>! Come by any time.', fileIds: '331' }],
}

/** The fields of a tag that only the screens for managing tags show */
export type TagDetails = {
  createdBy?: string
  isPublished?: boolean
  signUpKeyword?: string
  confirmation?: { officeId?: number; text: string; fileIds?: string }
}

/** The details of the sample tags by tag id */
export const sampleTagDetails: Record<number, TagDetails> = {
  1: { createdBy: 'Kit Alder', isPublished: true },
  2: { createdBy: 'Sam Idris' },
  6: { createdBy: 'Kit Alder', isPublished: true },
  7: {
    signUpKeyword: 'JOIN',
    confirmation: { officeId: 12, text: 'Welcome, <FIRST_NAME>! This is where you find us.', fileIds: '302' },
  },
}
