import { useState } from 'react'
import { FlatList, StyleSheet } from 'react-native'
import { strings } from '@/app/strings'
import type { CustomerTag } from '@/services/records'
import { dismissOnDrag } from './AboveKeyboard'
import { ChoiceRow, ROW_HEIGHT } from './DropDown'
import { SearchBar } from './Fields'
import { Dialog, TwoButtons } from './Overlay'

type Props<T> = {
  title: string
  options: readonly T[]
  /** For how many rows there is room; a search leaves it as it is. */
  room?: number
  labelOf: (option: T) => string
  isChosen: (option: T) => boolean
  onPress: (option: T) => void
  search?: { value: string; onChange: (text: string) => void; placeholder: string }
  submit: { title: string; onPress: () => void; disabled?: boolean }
  onClose: () => void
}

/** A list of choices in the middle of the screen, with a way out and a way on. */
function ChoiceDialog<T>({ title, options, room, labelOf, isChosen, onPress, search, submit, onClose }: Props<T>) {
  return (
    <Dialog
      title={title}
      hasList
      onClose={onClose}
      buttons={<TwoButtons cancel={{ title: strings.Cancel, onPress: onClose }} submit={submit} />}
    >
      {search && <SearchBar {...search} />}
      <FlatList
        data={options}
        keyExtractor={(_option, index) => String(index)}
        keyboardShouldPersistTaps="handled"
        keyboardDismissMode={dismissOnDrag}
        style={[styles.list, { height: (room ?? options.length) * ROW_HEIGHT }]}
        renderItem={({ item }) => (
          <ChoiceRow
            title={labelOf(item)}
            isChosen={isChosen(item)}
            isOneOfMany={search !== undefined}
            onPress={() => onPress(item)}
          />
        )}
      />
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

/** Picks one of a few options. */
export function SingleOptionsView<T>({ chosen, onSubmit, ...rest }: SingleProps<T>) {
  const [picked, setPicked] = useState(chosen)
  return (
    <ChoiceDialog
      {...rest}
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

type TagProps = {
  tags: CustomerTag[]
  /** Ids of the tags that are marked at first */
  selected: string[]
  onSave: (tags: CustomerTag[]) => void
  onClose: () => void
}

/** Marks any number of the account's tags. */
export function UserTag({ tags, selected, onSave, onClose }: TagProps) {
  const [marked, setMarked] = useState(() => new Set(selected))
  const [sought, setSought] = useState('')

  const toggle = ({ id }: CustomerTag) => {
    const next = new Set(marked)
    if (!next.delete(String(id))) next.add(String(id))
    setMarked(next)
  }

  return (
    <ChoiceDialog
      title={strings.SelectTag}
      room={tags.length}
      options={tags.filter(({ tagName }) => (tagName ?? '').toLowerCase().includes(sought.trim().toLowerCase()))}
      labelOf={({ tagName }) => tagName ?? ''}
      isChosen={({ id }) => marked.has(String(id))}
      onPress={toggle}
      search={{ value: sought, onChange: setSought, placeholder: strings.SearchTags }}
      submit={{ title: strings.Save, onPress: () => onSave(tags.filter(({ id }) => marked.has(String(id)))) }}
      onClose={onClose}
    />
  )
}

const styles = StyleSheet.create({ list: { flexGrow: 0, flexShrink: 1, minHeight: ROW_HEIGHT } })
