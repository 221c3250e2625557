import { act, renderHook } from '@testing-library/react-native'
import type { ReactNode } from 'react'
import { Provider } from 'react-redux'
import { store } from '@/app/store'
import { useSelection } from './useSelection'

const wrapper = ({ children }: { children: ReactNode }) => <Provider store={store}>{children}</Provider>

const more = {}

it.each([
  ['deselects a row that is missing', { data: ['Ada', 'Cem', 'Dana'] }, ['Dana']],
  ['keeps a row whose page isn’t loaded', { data: ['Ada', 'Cem'], more }, ['Dana']],
  ['deselects all rows if none is left', { data: [] }, []],
  ['keeps the rows if the next search hides them', { data: ['Ada'], isSearching: true }, ['Ben', 'Dana']],
  ['keeps the rows while another list loads', {}, ['Ben', 'Dana']],
])('after a delete without a reply, %s', (_case, refetched, left) => {
  const list = { data: ['Ada', 'Ben', 'Cem', 'Dana'], isError: false }
  const { result, rerender } = renderHook((props: object) => useSelection((name: string) => name, props), {
    wrapper,
    initialProps: list,
  })
  act(() => result.current.select(['Ben', 'Dana']))
  rerender({ ...list, isError: true })
  act(() => result.current.deleteFailed())
  expect(result.current.records).toEqual(['Ben', 'Dana'])
  rerender(refetched)
  expect(result.current.records).toEqual(left)
})
