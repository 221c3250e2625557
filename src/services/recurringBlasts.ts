import { blastMayBeDone, type BlastPreview, type RecurringBlastRecord } from './blastRecords'
import type { Fields } from './http'
import type { Id } from './records'
import { dataList, get, ofClients, post } from './send'

export const getAllRecurringTextBlast = () =>
  get('getAllRecurringTextBlast', ofClients(), {
    data: dataList<RecurringBlastRecord>,
  })

export const getRecurringTextBlastPreview = (body: Fields) =>
  post<BlastPreview>('previewRecurringBlast', {}, { body, tokenIn: 'body' })

const mayBe = (done: 'created' | 'updated') => blastMayBeDone('recurring text blast', done)

const noBlackListedPhrases = { allowCreatingRecurringTextBlastWithBlackListedPhrases: 'false' }

export const createRecurringTextBlast = (body: Fields) =>
  post('createRecurringBlast', body.clientId ? { clientId: body.clientId, ...noBlackListedPhrases } : {}, {
    body,
    tokenIn: 'body',
    onceOnly: mayBe('created'),
  })

export const updateRecurringTextBlast = (body: Fields) =>
  post(
    'updateRecurringTextBlast',
    { recurringTextBlastId: body.recurringBlastId, ...noBlackListedPhrases },
    { body, tokenIn: 'body', onceOnly: mayBe('updated') },
  )

export const deleteRecurringTextBlast = (fields: { recurringTextBlastId: Id }) =>
  post('deleteRecurringTextBlast', fields)
