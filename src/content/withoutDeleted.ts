import type { UseQueryResult } from '@tanstack/react-query'
import { useEffect, useEffectEvent } from 'react'
import { anew, useMediaLibrary } from '@/app/calls/content'
import type { Form } from '@/app/frames/form'
import { splitIds } from '@/app/values'
import { inLibrary, type Media } from '@/conversations/composer/attachments'

/**
 * A record may name a file, a keyword or an office that has been deleted since. Only a list that was read for this
 * screen can tell: one that is late, has failed or is remembered from earlier takes nothing away.
 */
export function useFreshList<T>(
  { data, isSuccess, isFetchedAfterMount }: UseQueryResult<T>,
  onRead: (list: T) => void,
) {
  const fresh = isSuccess && isFetchedAfterMount ? data : undefined
  const tell = useEffectEvent(onRead)
  useEffect(() => {
    if (fresh) tell(fresh)
  }, [fresh])
}

/** Takes those of a record's files out of its form that the library no longer holds. */
export function useWithoutDeletedFiles<F extends { media: Media[] }>(form: Form<F>, storedIds?: string | null) {
  useFreshList(useMediaLibrary(undefined, anew), (library) => {
    const kept = inLibrary(storedIds, library)
    const deleted: Media[] = splitIds(storedIds).filter((id) => !kept.includes(id))
    if (deleted.length === 0) return
    const values = form.get()
    form.amend({ ...values, media: values.media.filter((file) => !deleted.includes(file)) })
  })
}
