import { fieldsOf, savedFilter } from '@/conversations/list/conversationFilter'
import type { Visits } from '.'

const data = { customerPhoneNumber: '(555) 010-2213' }
const fields = fieldsOf()

export const conversationVisits = {
  Attachment: { params: () => ({ user: data }), shows: 'Attachments' },
  Messages: { shows: 'Ines Halvard' },
  Filter: { params: () => ({ fields, filter: savedFilter(fields), setFilter() {} }), shows: 'Date range' },
  Chat: { params: () => ({ data, from: 'dialog' }), shows: /mortgage interest/ },
  NewChat: {
    params: () => ({ forWhat: 'PENDING_SHARE', contact: { firstName: 'Devan', mobile: '(555) 010-8804' } }),
    shows: /we meet on/,
  },
  SendGroupText: { params: () => ({ forWhat: 'TAG', data: { id: 3, tagName: 'VIP' } }), shows: 'Harbor Lane' },
} satisfies Visits
