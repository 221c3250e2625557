import { keepPreviousData, useQuery } from '@tanstack/react-query'
import { act, fireEvent, screen, waitFor } from '@testing-library/react-native'
import { AppState, type AppStateStatus } from 'react-native'
import { toast } from '@/app/toast'
import { Text } from '@/app/widgets/Text'
import { changed, mayHaveChanged } from '@/calls/changed'
import { changeData, queryClient } from '@/calls/queries'
import { Refused, writeFailed } from '@/calls/runCall'
import { renderScreen } from '@/testing/renderScreen'
import { ListScreen } from './ListScreen'
import { usePagedList } from './usePagedList'
import { useSearch } from './useSearch'
import { useSelection } from './useSelection'

jest.setTimeout(120_000)
const longWait = { timeout: 30_000 }

const names = {
  idOf: (name: string) => name,
  row: (name: string) => <Text testID="name">{name}</Text>,
  empty: { icon: 'user', title: 'Nobody yet' },
} as const
const shown = () => screen.queryAllByTestId('name').map(({ props }) => props.children as string)
const dimmed = () => screen.UNSAFE_queryAllByProps({ 'aria-busy': true })
const expectRows = (...rows: string[]) => waitFor(() => expect(shown().sort()).toEqual(rows), longWait)

function searchFor(text: string) {
  fireEvent.changeText(screen.getByLabelText('Search'), text)
  fireEvent(screen.getByLabelText('Search'), 'submitEditing')
}

let people: string[]
beforeEach(() => {
  people = ['Ada', 'Ben', 'Cem', 'Dana', 'Dev']
})

describe('a list that loads page by page', () => {
  let beforeReply: (searchText: string, page: number) => unknown
  beforeEach(() => {
    beforeReply = () => undefined
  })

  function People() {
    const search = useSearch('Search')
    const list = usePagedList({
      queryKey: ['people'],
      searchText: search.settledText,
      idOf: names.idOf,
      async page(number) {
        await beforeReply(search.settledText, number)
        const matches = people.filter((name) => name.startsWith(search.settledText))
        return { rows: matches.slice(number * 2 - 2, number * 2), hasMore: number * 2 < matches.length }
      },
    })
    return <ListScreen {...names} list={list} search={search} />
  }

  it('loads a failed page again on request, and shows a row that has moved to another page only once', async () => {
    beforeReply = (_sought, page) => page === 2 && Promise.reject(new Error('No connection'))
    renderScreen(People)
    await screen.findByText('Show More', {}, longWait)
    await waitFor(() => expect(queryClient.isFetching()).toBe(0), longWait)
    await expectRows('Ada', 'Ben')
    // The user hasn't asked for this page.
    expect(toast.get()).toBeUndefined()
    fireEvent.press(screen.getByText('Show More'))
    await waitFor(() => expect(toast.get()?.text).toBe('Something went wrong, Please try again'), longWait)

    beforeReply = () => undefined
    people.unshift('Abe')
    fireEvent.press(await screen.findByText('Show More', {}, longWait))
    await expectRows('Ada', 'Ben', 'Cem', 'Dana', 'Dev')
  })

  it('doesn’t take outdated rows for current ones when the next page has loaded', async () => {
    beforeReply = (_sought, page) => page === 2 && Promise.reject(new Error('No connection'))
    renderScreen(People)
    await screen.findByText('Show More', {}, longWait)
    await waitFor(() => expect(queryClient.isFetching()).toBe(0), longWait)
    beforeReply = () => Promise.reject(new Error('No connection'))
    await act(() => mayHaveChanged(['people']))
    await screen.findByText('This may be out of date', {}, longWait)

    beforeReply = () => undefined
    people[0] = 'Abe'
    fireEvent.press(screen.getByText('Show More'))
    await expectRows('Abe', 'Ben', 'Cem', 'Dana', 'Dev')
    expect(screen.queryByText('This may be out of date')).toBeNull()
  })

  it('skips no row after a delete', async () => {
    renderScreen(People)
    await expectRows(...people)
    people.shift()
    await act(() => changed(['people']))
    await expectRows('Ben', 'Cem', 'Dana', 'Dev')
  })

  it.each([
    ['are old', -90_000],
    ['were loaded before the clock was set back', 90_000],
  ])(
    'skips no row if only some pages %s when the user returns, and a colleague has added one',
    async (_why, offsetMs) => {
      const setAppState = (state: AppStateStatus) => {
        AppState.currentState = state
        for (const [, listener] of jest.mocked(AppState.addEventListener).mock.calls) listener(state)
      }
      renderScreen(People)
      await expectRows(...people)
      queryClient
        .getQueryCache()
        .find({ queryKey: ['people', '', 1] })
        ?.setState({ dataUpdatedAt: Date.now() + offsetMs })
      people.unshift('Abe')
      await act(async () => setAppState('background'))
      await act(async () => setAppState('active'))
      await expectRows('Abe', 'Ada', 'Ben', 'Cem', 'Dana', 'Dev')
    },
  )

  it('shows no old rows when the user pulls it down to refresh', async () => {
    renderScreen(People)
    await expectRows(...people)
    people = ['Abe', 'Bea', 'Cleo', 'Dirk']
    fireEvent(screen.getByText('Ada'), 'refresh')
    await expectRows(...people)
  })

  it('refetches all its pages at the same time after a change', async () => {
    people.push('Eli', 'Finn', 'Gus', 'Hal', 'Ida')
    renderScreen(People)
    await expectRows(...people)
    const held: (() => void)[] = []
    beforeReply = () => new Promise<void>((resolve) => held.push(resolve))
    people[9] = 'Ivo'
    void changed(['people'])
    await waitFor(() => expect(held).toHaveLength(5), longWait)
    await act(async () => held.forEach((release) => release()))
    await expectRows(...people)
    expect(held).toHaveLength(5)
  })

  it('keeps a page whose refetch was lost after a change, locked and with a notice, and asks only for that again', async () => {
    renderScreen(People)
    await expectRows(...people)
    const requested: number[] = []
    let release = () => {}
    beforeReply = (_sought, page) => {
      requested.push(page)
      if (page !== 1) return undefined
      if (requested.length > 3) return new Promise<void>((resolve) => (release = resolve))
      return Promise.reject(new Error('No connection'))
    }
    people[0] = 'Abe'
    await act(async () => void changed(['people']))
    await waitFor(() => expect(requested).toHaveLength(4), longWait)
    // The next attempt is running.
    await waitFor(() => expect(dimmed()).not.toEqual([]), longWait)
    expect(shown()).toEqual(['Ada', 'Ben', 'Cem', 'Dana', 'Dev'])
    expect(screen.getByText('This may be out of date')).toBeOnTheScreen()
    await act(async () => release())
    await expectRows(...people)
    expect(dimmed()).toEqual([])
    expect(screen.queryByText('This may be out of date')).toBeNull()
    expect(requested.sort()).toEqual([1, 1, 2, 3])
  })

  it('isn’t emptied by a write that is refused during the refetch after an earlier one', async () => {
    renderScreen(People)
    await expectRows(...people)
    let release = () => {}
    beforeReply = () => new Promise<void>((resolve) => (release = resolve))
    const refetched = changed(['people'])
    await waitFor(() => expect(queryClient.isFetching()).toBe(3), longWait)
    beforeReply = () => undefined
    people[0] = 'Abe'
    await act(async () => writeFailed(new Refused({ status: false, data: {}, message: '', expire: false })))
    release()
    await act(() => refetched)
    expect(screen.queryByText('This list couldn’t be loaded')).toBeNull()
    await expectRows('Abe', 'Ben', 'Cem', 'Dana', 'Dev')
  })

  it.each([
    ['refused', new Refused({ status: false, data: {}, message: '', expire: false })],
    ['unconfirmed', new Error('No connection')],
  ])('never shows the rows from before a change as current if another write is %s meanwhile', async (_how, error) => {
    renderScreen(People)
    await expectRows(...people)
    beforeReply = () => new Promise<void>(() => {})
    void changed(['people'])
    await waitFor(() => expect(dimmed()).not.toEqual([]), longWait)
    beforeReply = () => Promise.reject(new Error('No connection'))
    await act(async () => writeFailed(error))
    await screen.findByText('This may be out of date', {}, longWait)
    expect(dimmed()).not.toEqual([])
  })

  it('doesn’t stay locked if a row is changed in place while the list is being refetched', async () => {
    renderScreen(People)
    await expectRows(...people)
    beforeReply = () => new Promise<void>(() => {})
    void changed(['people'])
    await waitFor(() => expect(dimmed()).not.toEqual([]), longWait)
    beforeReply = () => undefined
    people[0] = 'Abe'
    await act(async () => changeData({ queryKey: ['people'] }, (page: object) => ({ ...page })))
    await expectRows(...people)
    expect(dimmed()).toEqual([])
  })

  it('is refetched again if another write fails before it has rendered the last refetch', async () => {
    renderScreen(People)
    await expectRows(...people)
    let release = () => {}
    const released = new Promise<void>((resolve) => (release = resolve))
    beforeReply = () => released
    await act(async () => writeFailed(new Error('No connection')))
    await waitFor(() => expect(queryClient.isFetching()).toBe(3), longWait)
    // React renders when `act` has ended.
    await act(async () => {
      release()
      while (queryClient.isFetching() > 0) await new Promise((resolve) => setTimeout(resolve))
      people[0] = 'Abe'
      writeFailed(new Error('No connection'))
    })
    await expectRows(...people)
  })

  it('keeps all rows of the last search until the next one has results', async () => {
    renderScreen(People)
    await expectRows(...people)
    let release = () => {}
    beforeReply = () => new Promise<void>((resolve) => (release = resolve))
    searchFor('D')
    await waitFor(() => expect(queryClient.isFetching()).toBe(1), longWait)
    expect(shown()).toHaveLength(5)
    await act(async () => release())
    await expectRows('Dana', 'Dev')
  })

  it('requests a search that fails only once', async () => {
    renderScreen(People)
    await expectRows(...people)
    beforeReply = jest.fn().mockRejectedValue(new Error('No connection'))
    searchFor('D')
    await screen.findByText('This list couldn’t be loaded', {}, longWait)
    await waitFor(() => expect(queryClient.isFetching()).toBe(0), longWait)
    expect(beforeReply).toHaveBeenCalledTimes(1)
  })

  it('shows the results of the latest search, even if an older one finishes after it', async () => {
    const held: (() => void)[] = []
    beforeReply = (searchText) => searchText === 'A' && new Promise<void>((resolve) => held.push(resolve))
    renderScreen(People)
    await expectRows(...people)
    searchFor('A')
    await waitFor(() => expect(held).toHaveLength(1), longWait)
    searchFor('D')
    await expectRows('Dana', 'Dev')
    await act(async () => held[0]?.())
    await expectRows('Dana', 'Dev')
  })
})

describe('a list that loads at once', () => {
  function People() {
    const list = useQuery({ queryKey: ['people'], queryFn: async () => [...people] })
    const selection = useSelection(names.idOf)
    return (
      <ListScreen
        {...names}
        list={list}
        search={useSearch('Search')}
        searchIn={(name) => [name, null]}
        selection={selection}
        onLongPress={selection.toggle}
        title={`Selected: ${selection.records.join()}`}
      />
    )
  }

  it('stays filtered by its search after a refetch', async () => {
    renderScreen(People)
    await expectRows(...people)
    searchFor('DA')
    await expectRows('Ada', 'Dana')
    people.push('Dave', 'Eli')
    await act(() => changed(['people']))
    await expectRows('Ada', 'Dana', 'Dave')
    searchFor('zz')
    expect(await screen.findByText('Nothing found')).toBeOnTheScreen()
  })

  it('renders only a few of 10,000 rows, and keeps a row selected while a search hides it', async () => {
    people = Array.from({ length: 10_000 }, (_, index) => `No. ${index}`)
    renderScreen(People)
    fireEvent(await screen.findByText('No. 1', {}, longWait), 'longPress')
    expect(shown().length).toBeLessThan(50)
    searchFor('9999')
    fireEvent.press(await screen.findByText('No. 9999'))
    expect(screen.getByText('Selected: No. 1,No. 9999')).toBeOnTheScreen()
  })
})

it('opens a row of the last search while the next search is running', async () => {
  const onPress = jest.fn()
  function People() {
    const search = useSearch('Search')
    const list = useQuery({
      queryKey: ['people', search.settledText],
      queryFn: () => (search.settledText ? new Promise<never>(() => {}) : [{ name: 'Ada' }]),
      placeholderData: keepPreviousData,
      gcTime: 0,
    })
    const row = ({ name }: { name: string }) => names.row(name)
    return <ListScreen list={list} search={search} idOf={({ name }) => name} row={row} empty={null} onPress={onPress} />
  }
  renderScreen(People)
  await expectRows('Ada')
  searchFor('B')
  await waitFor(() => expect(queryClient.isFetching()).toBe(1), longWait)
  fireEvent.press(screen.getByText('Ada'))
  expect(onPress).toHaveBeenCalledWith({ name: 'Ada' })
})
