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

const onceOnly = blastMayBeDone('recurring text blast')

const noBlackListedPhrases = { allowCreatingRecurringTextBlastWithBlackListedPhrases: 'false' }

export const createRecurringTextBlast = (body: Fields) =>
  post('createRecurringBlast', body.clientId ? { clientId: body.clientId, ...noBlackListedPhrases } : {}, {
    body,
    tokenIn: 'body',
    onceOnly,
  })

export const updateRecurringTextBlast = (body: Fields) =>
  post(
    'updateRecurringTextBlast',
    { recurringTextBlastId: body.recurringBlastId, ...noBlackListedPhrases },
    { body, tokenIn: 'body', onceOnly },
  )

export const deleteRecurringTextBlast = (fields: { recurringTextBlastId: Id }) =>
  post('deleteRecurringTextBlast', fields)
