import { harborLaneId } from '../../session/sample'

/** What the sample data knows about a business that takes appointments */
export interface Trade {
  /** The names of those who work there */
  providers: string[]
  /** The services that can be booked: category, then service, then its minutes */
  catalogue: Record<string, Record<string, number>>
  /** Which category customers with a tag book from. Without this field, every customer may book any service. */
  reasons?: Record<string, string>
  /** Appointments that the sample conversations mention. A day that falls on a weekend moves to Monday. */
  arranged?: { name: string; comesFor: string; inDays: number; hour: number }[]
}

const taxOffice: Trade = {
  providers: [
    'Nora Pell',
    'Sam Idris',
    'Maya Fenn',
    'Emil Varga',
    'Kit Alder',
    'Alma Reyes',
    'Bertram Cole',
    'Carys Whitlock',
    'Dmitri Solano',
    'Edith Marsh',
    'Farid Naderi',
    'Greta Lindholm',
    'Hugo Baptiste',
    'Isla McRae',
    'Jonah Weller',
    'Keiko Arden',
    'Lionel Strake',
    'Mabel Ortiz',
    'Nikhil Rao',
    'Odette Laurent',
    'Pavel Janda',
    'Quinn Ashby',
    'Rosalind Featherstone-Adeyemi',
    'Silas Brandt',
  ],
  catalogue: {
    'Personal taxes': {
      'Tax return': 60,
      'Joint tax return': 90,
      'Document drop-off': 15,
      'Review and signing': 30,
      'Amended return': 45,
      'Extension filing': 15,
      'Prior-year return': 60,
    },
    'Business taxes': {
      'Business return': 120,
      'Quarterly estimates': 30,
      'Sales tax filing': 30,
      'Partnership return': 120,
      'Year-end forms': 45,
    },
    Bookkeeping: { 'Monthly books': 45, 'Books clean-up': 90, 'Software set-up': 60, 'Year-end closing': 90 },
    Payroll: { 'Payroll set-up': 60, 'Payroll review': 30, 'New hire paperwork': 20 },
    Advice: {
      'First meeting': 20,
      'Tax planning': 60,
      'Letter from the tax office': 30,
      'Audit preparation': 120,
      'Starting a business': 60,
      'Retirement planning': 60,
    },
  },
  reasons: {
    'Missing documents': 'Personal taxes',
    'Extension filed': 'Personal taxes',
    'Monthly books': 'Bookkeeping',
    Payroll: 'Payroll',
    'New client': 'Advice',
    'Balance due': 'Advice',
  },
  arranged: [
    { name: 'Theodora Vance', comesFor: 'Review and signing', inDays: -3, hour: 11 },
    { name: 'Joon-ho Seabright', comesFor: 'Starting a business', inDays: -2, hour: 16 },
    { name: 'Owen Tarrick', comesFor: 'Letter from the tax office', inDays: 0, hour: 11 },
    { name: 'Marguerite Okonkwo-Fitzwarren', comesFor: 'Tax planning', inDays: 1, hour: 15 },
    { name: 'Devan Mallory', comesFor: 'Monthly books', inDays: 4, hour: 10 },
  ],
}

const trades: Record<string, Trade> = {
  [harborLaneId]: taxOffice,
  '48377': {
    providers: ['Amara Voss', 'Tomas Ekberg', 'Lena Okoro'],
    catalogue: {
      Prevention: { 'Check-up': 30, Cleaning: 45 },
      Treatment: { Filling: 60, 'Root canal': 90, 'Braces adjustment': 20 },
    },
  },
  '48590': {
    providers: ['Levi Sandoval', 'June Petrakis'],
    catalogue: { Dogs: { 'Bath and brush': 45, 'Full groom': 90 }, Cats: { 'Claw trim': 15 } },
  },
  '48402': {
    providers: ['Felix Dunmore'],
    catalogue: { Workshop: { 'Quote at home': 45, 'Choosing fabrics': 30, Pickup: 15 } },
  },
}

/** Businesses that haven't set up their booking site have no providers and no services. */
export const tradeOf = (clientId: string): Trade => trades[clientId] ?? { providers: [], catalogue: {} }
