import { useState, type ComponentProps } from 'react'
import { StyleSheet, View } from 'react-native'
import { strings } from '@/app/strings'
import { color, space } from '@/app/theme'
import { ImageTextButton } from './Buttons'
import {
  toQuery,
  LONG_LIST,
  matching,
  namesOf,
  toggled,
  unlisted,
  type QueryState,
  type Choice,
  type Choices,
} from './choices'
import { ChoiceRow, DropDown, ROW_HEIGHT } from './DropDown'
import { NO_VALUE, SearchBar } from './Fields'
import { Spinner } from './Spinner'
import { Text } from './Text'

export type ChooserProps = {
  choices: Choices
  /** Shown while nothing is chosen */
  placeholder: string
  /** Titles from the record itself, for ids that aren't in the list or while the list is loading */
  known?: readonly Choice[]
  /** The placeholder of the search field. Long lists have a search field by default; `false` turns it off. */
  search?: string | false
  /**
   * Called when the search text changes, for lists that the server searches. Pass its matches as `choices`, and the
   * chosen option in `known`.
   */
  onSearch?: (text: string) => void
  /** Label for screen readers, if the header shows only the choice */
  label?: string
  disabled?: boolean
  isRefused?: boolean
}

/**
 * A drop-down in which the user picks one option; '' means none. A chosen id that isn't in the list is kept until the
 * user presses its row.
 */
export const SingleTag = ({
  value,
  onChange,
  ...rest
}: ChooserProps & { value: string; onChange: (id: string) => void }) => (
  <Chooser
    {...rest}
    ids={value === '' ? [] : [value]}
    onPress={(id, isListed) => onChange(id === value && !isListed ? '' : id)}
  />
)

type MultiProps = ChooserProps & {
  value: readonly string[]
  onChange: (ids: string[]) => void
  /** The header's text when something is chosen. Default: the titles of the chosen options. */
  summary?: string
}

/** A drop-down in which the user selects any number of options. It stays open until the header is pressed. */
export const MultiTag = ({ value, onChange, ...rest }: MultiProps) => (
  <Chooser {...rest} isOneOfMany ids={value} onPress={(id) => onChange(toggled(value, id))} />
)

/** Like `SingleTag` and `MultiTag`, but always with a search field. */
export const SingleInputTag = (props: ComponentProps<typeof SingleTag> & { search: string }) => <SingleTag {...props} />
export const MultiInputTag = (props: MultiProps & { search: string }) => <MultiTag {...props} />

type Props = ChooserProps & {
  ids: readonly string[]
  onPress: (id: string, isListed: boolean) => void
  isOneOfMany?: boolean
  summary?: string
}

function Chooser({
  choices,
  ids,
  onPress,
  isOneOfMany,
  summary,
  placeholder,
  known,
  search,
  onSearch,
  ...frame
}: Props) {
  const list = toQuery(choices)
  const [searchText, setSearchText] = useState('')
  // Ids that were chosen when the list was opened keep their rows, so that the user can select them again.
  const [idsAtOpening, setIdsAtOpening] = useState(ids)
  const unlistedChoices = unlisted([...idsAtOpening, ...ids], list.data, known)
  const all = [...unlistedChoices, ...(list.data ?? [])]
  const rows = onSearch ? [...matching(unlistedChoices, searchText), ...(list.data ?? [])] : matching(all, searchText)
  const isBlank = ids.length === 0
  const hint = search ?? (all.length > LONG_LIST ? 'Search' : undefined)

  const onSearchText = (text: string) => {
    setSearchText(text)
    onSearch?.(text)
  }
  const onOpen = () => {
    onSearchText('')
    setIdsAtOpening(ids)
    if (!list.data && list.isError) list.refetch()
  }

  return (
    <DropDown
      {...frame}
      header={isBlank ? (frame.disabled ? NO_VALUE : placeholder) : (summary ?? namesOf(ids, list, known))}
      isHint={isBlank}
      data={rows}
      start={isOneOfMany || searchText ? 0 : rows.findIndex(({ id }) => ids.includes(id))}
      searchText={searchText}
      onOpen={onOpen}
      above={
        hint && (
          <View style={styles.search}>
            <SearchBar placeholder={hint} value={searchText} onChange={onSearchText} />
          </View>
        )
      }
      below={<ChoicesState list={list} isEmpty={rows.length === 0} />}
    >
      {(choice, close) => (
        <ChoiceRow
          title={choice.title}
          tag={choice.tag}
          isChosen={ids.includes(choice.id)}
          isOneOfMany={isOneOfMany}
          disabled={choice.disabled}
          onPress={() => {
            onPress(choice.id, !unlistedChoices.includes(choice))
            if (!isOneOfMany) close()
          }}
        />
      )}
    </DropDown>
  )
}

/** Shown in place of missing options: the list is loading, has failed to load, or is empty. */
export function ChoicesState({ list, isEmpty }: { list: QueryState<unknown>; isEmpty: boolean }) {
  if (list.data && !isEmpty) return null
  const hasFailed = !list.data && list.isError && !list.isFetching
  const isLoading = !list.data && !hasFailed
  return (
    <View style={styles.state}>
      <Text as="preview" style={styles.why}>
        {isLoading ? 'Loading…' : hasFailed ? 'The list couldn’t be loaded' : 'Nothing to choose'}
      </Text>
      {isLoading && <Spinner size={16} />}
      {hasFailed && <ImageTextButton title={strings.TryAgain} onPress={() => list.refetch()} />}
    </View>
  )
}

const styles = StyleSheet.create({
  search: { paddingHorizontal: space.s, paddingBottom: space.s },
  state: {
    minHeight: ROW_HEIGHT,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.s,
    paddingHorizontal: 14,
    borderTopWidth: 1,
    borderTopColor: color.hairline,
  },
  why: { flex: 1, color: color.hint },
})
