import { useEffect, useEffectEvent, useState, type ReactNode } from 'react'
import { StyleSheet, View } from 'react-native'
import { strings } from '@/app/strings'
import { isSameId } from '@/app/values'
import type { ContactTag, CustomerTag } from '@/services/records'
import { dismissOnDrag } from './AboveKeyboard'
import { LONG_LIST, matching, tagChoice, toggled, type QueryState, type Choice } from './choices'
import { ChoicesState } from './Choosers'
import { ChoiceRow, ROW_HEIGHT } from './DropDown'
import { SearchBar } from './Fields'
import { LongList } from './LongList'
import { Dialog, TwoButtons } from './Overlay'

type Props<T> = {
  title: string
  options: readonly T[]
  /**
   * The height of the list, as a number of rows. Pass the length of the full list, so that the dialog doesn't shrink
   * during a search.
   */
  room?: number
  /** The option to which the list scrolls when it opens */
  start?: T
  rowOf: (option: T) => Omit<Choice, 'id'>
  isChosen: (option: T) => boolean
  onPress: (option: T) => void
  search?: { value: string; onChange: (text: string) => void; placeholder: string }
  isOneOfMany?: boolean
  submit: { title: string; onPress: () => void; disabled?: boolean }
  onClose: () => void
  /** Shown below the options */
  children?: ReactNode
}

/** A dialog with a list of options, a "Cancel" button and a submit button. */
function ChoiceDialog<T>(props: Props<T>) {
  const { title, options, room, start, rowOf, isChosen, onPress, search, isOneOfMany, submit, onClose, children } =
    props
  // One row earlier, so that the user sees that there are more above.
  const first = start === undefined ? 0 : options.indexOf(start) - 1
  return (
    <Dialog
      title={title}
      hasList
      onClose={onClose}
      buttons={<TwoButtons cancel={{ title: strings.Cancel, onPress: onClose }} submit={submit} />}
    >
      {search && <SearchBar {...search} />}
      <View style={[styles.list, { height: (room ?? options.length) * ROW_HEIGHT }]}>
        <LongList
          // Remounts the list for other rows, so that the results of a search start at the first row.
          key={`${options.length}:${search?.value}`}
          data={options}
          initialScrollIndex={first > 0 ? first : undefined}
          keyboardShouldPersistTaps="handled"
          keyboardDismissMode={dismissOnDrag}
          renderItem={({ item }) => (
            <ChoiceRow
              {...rowOf(item)}
              isChosen={isChosen(item)}
              isOneOfMany={isOneOfMany}
              onPress={() => onPress(item)}
            />
          )}
        />
      </View>
      {children}
    </Dialog>
  )
}

type SingleProps<T> = {
  title: string
  options: readonly T[]
  labelOf: (option: T) => string
  chosen?: T
  onSubmit: (option: T) => void
  onClose: () => void
}

/** A dialog in which the user picks one option. */
export function SingleOptionsView<T>({ chosen, labelOf, onSubmit, ...rest }: SingleProps<T>) {
  const [picked, setPicked] = useState(chosen)
  return (
    <ChoiceDialog
      {...rest}
      start={chosen}
      rowOf={(option) => ({ title: labelOf(option) })}
      isChosen={(option) => option === picked}
      onPress={setPicked}
      submit={{
        title: strings.Submit,
        disabled: picked === undefined,
        onPress: () => picked !== undefined && onSubmit(picked),
      }}
    />
  )
}

type MultiProps = {
  title: string
  choices: QueryState<readonly Choice[]>
  /** Rows for selected ids that aren't in the list */
  unlistedChoices?: readonly Choice[]
  value: readonly string[]
  onChange: (ids: string[]) => void
  onSubmit: () => void
  onClose: () => void
}

/**
 * A dialog in which the user selects any number of options. The caller holds the selection, so it is kept after
 * "Cancel".
 */
export function OptionsView({ choices, unlistedChoices = [], value, onChange, onSubmit, ...rest }: MultiProps) {
  const [searchText, setSearchText] = useState('')
  const all = [...unlistedChoices, ...(choices.data ?? [])]
  return (
    <ChoiceDialog
      {...rest}
      isOneOfMany
      room={all.length}
      options={matching(all, searchText)}
      rowOf={(choice) => choice}
      isChosen={({ id }) => value.includes(id)}
      onPress={({ id }) => onChange(toggled(value, id))}
      search={
        all.length > LONG_LIST ? { value: searchText, onChange: setSearchText, placeholder: 'Search' } : undefined
      }
      submit={{ title: strings.Submit, onPress: onSubmit }}
    >
      <ChoicesState list={choices} isEmpty={all.length === 0} />
    </ChoiceDialog>
  )
}

type TagProps = {
  tags: QueryState<readonly CustomerTag[]>
  /** The customer's tags. Tags that aren't in the list are kept until the user unselects them. */
  selected: readonly ContactTag[]
  onSave: (tags: CustomerTag[]) => void
  onClose: () => void
}

/** A dialog in which the user selects a customer's tags. */
export function UserTag({ tags, selected, onSave, onClose }: TagProps) {
  const [marked, setMarked] = useState(() => selected.map(({ tagId }) => String(tagId)))
  const [searchText, setSearchText] = useState('')
  const retry = useEffectEvent(() => !tags.data && tags.isError && tags.refetch())
  useEffect(() => void retry(), [])

  const listed = tags.data ?? []
  const unlistedChoices = selected
    .filter(({ tagId }) => !listed.some(({ id }) => isSameId(id, tagId)))
    .map(({ tagId, tagName, colorCode }) => ({ id: tagId, tagName, colorCode }))
  const all: CustomerTag[] = [...unlistedChoices, ...listed]
  const options = matching(all.map(tagChoice), searchText)

  return (
    <ChoiceDialog
      title={strings.SelectTag}
      isOneOfMany
      room={all.length}
      options={options}
      rowOf={(choice) => choice}
      isChosen={({ id }) => marked.includes(id)}
      onPress={({ id }) => setMarked(toggled(marked, id))}
      search={{ value: searchText, onChange: setSearchText, placeholder: strings.SearchTags }}
      submit={{ title: strings.Save, onPress: () => onSave(all.filter(({ id }) => marked.includes(String(id)))) }}
      onClose={onClose}
    >
      <ChoicesState list={tags} isEmpty={all.length === 0} />
    </ChoiceDialog>
  )
}

const styles = StyleSheet.create({ list: { flexGrow: 0, flexShrink: 1, minHeight: ROW_HEIGHT } })
