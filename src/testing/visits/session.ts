import type { Visits } from '.'

const data = { firstName: 'Ada', lastName: 'Quill', companyName: 'Quill & Co', email: 'ada@quill.example' }

export const sessionVisits = {
  Signup: { shows: 'Create My Account' },
  Signup2: { params: () => ({ clientId: 1, data }), shows: 'Text My Code' },
  Signup3: { params: () => ({ clientId: 1, mobile: '5550102213', data }), shows: /6-digit code/ },
  Signup4: { params: () => ({ data }), shows: 'Congratulations!' },
  ChangePassword: { shows: 'Submit' },
  ForgotPassword: { shows: /Password/ },
  DLCStatus: { shows: /Complete/ },
} satisfies Visits
