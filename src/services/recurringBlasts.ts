import { type BlastPreview, type RecurringBlastRecord, unconfirmedBlastWarning } from './blastRecords'
import type { Fields } from './http'
import type { Id } from './records'
import { dataList, get, ofClients, post } from './send'

export const getAllRecurringTextBlast = () =>
  get('getAllRecurringTextBlast', ofClients(), {
    data: dataList<RecurringBlastRecord>,
  })

export const getRecurringTextBlastPreview = (body: Fields) =>
  post<BlastPreview>('previewRecurringBlast', {}, { body, tokenIn: 'body' })

const unconfirmed = (done: 'created' | 'updated') => unconfirmedBlastWarning('recurring text blast', done)

const noBlackListedPhrases = { allowCreatingRecurringTextBlastWithBlackListedPhrases: 'false' }

export const createRecurringTextBlast = (body: Fields) =>
  post('createRecurringBlast', body.clientId ? { clientId: body.clientId, ...noBlackListedPhrases } : {}, {
    body,
    tokenIn: 'body',
    onceOnly: unconfirmed('created'),
  })

export const updateRecurringTextBlast = (body: Fields) =>
  post(
    'updateRecurringTextBlast',
    { recurringTextBlastId: body.recurringBlastId, ...noBlackListedPhrases },
    { body, tokenIn: 'body', onceOnly: unconfirmed('updated') },
  )

export const deleteRecurringTextBlast = (fields: { recurringTextBlastId: Id }) =>
  post('deleteRecurringTextBlast', fields)
