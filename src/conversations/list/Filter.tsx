import { useState } from 'react'
import { StyleSheet, useWindowDimensions, View } from 'react-native'
import { KeyboardStickyView } from 'react-native-keyboard-controller'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { SERVER_DAY } from '@/app/dateUtils'
import { useGo } from '@/app/navigation/go'
import { useParams } from '@/app/navigation/routes'
import { useStore } from '@/app/store'
import { strings } from '@/app/strings'
import { color, radius, size, space } from '@/app/theme'
import { BottomFlatButton, ImageTextButton } from '@/app/widgets/Buttons'
import { tagChoices } from '@/app/widgets/choices'
import { MultiTag } from '@/app/widgets/Choosers'
import { DateField } from '@/app/widgets/DateField'
import { EditField, Labelled } from '@/app/widgets/Fields'
import { FormBody } from '@/app/widgets/Form'
import { CancelButton, ContainerComponent, TopNavigationBar } from '@/app/widgets/Frame'
import { TwoColumns } from '@/app/widgets/Layout'
import { Text } from '@/app/widgets/Text'
import { Touchable } from '@/app/widgets/Touchable'
import { ownAccount, useClientTags } from '@/calls/lists'
import {
  presetFilter,
  scheduledFilter,
  sixMonthsAgo,
  datesOf,
  type ConversationFilter,
  type FilterField,
} from './conversationFilter'

/** The screen with all filters of the conversation list. Changes take effect with "Apply" or "Clear". */
export function Filter() {
  const { filter, fields, setFilter } = useParams<'Filter'>()
  const { back } = useGo()
  const { user } = useStore('user')
  const tags = tagChoices(useClientTags(ownAccount))
  const { bottom } = useSafeAreaInsets()
  // In a low window, a bar above the keyboard would cover the focused field.
  const isLow = useWindowDimensions().height < size.lowWindow
  const [form, setForm] = useState<ConversationFilter>({
    ...filter,
    from: filter.from ?? sixMonthsAgo(),
    to: filter.to ?? 0,
    isUnread: false,
  })
  const { from, to } = datesOf(form)
  const set = (change: Partial<ConversationFilter>) => setForm((old) => ({ ...old, ...change }))
  /** For changes to dates or choices: the filter no longer matches a preset, so none is marked. */
  const setOwn = (change: Partial<ConversationFilter>) => set({ ...change, filterType: undefined })

  const finish = (chosen: ConversationFilter) => {
    setFilter(chosen)
    back()
  }
  const onPressApply = () => finish({ ...form, name: form.name.trim(), phone: form.phone.trim() })
  const onPressClear = () => finish({ ...presetFilter('ALL', fields), filterType: undefined, rememberDirection: false })

  const summaryOf = ({ keySubName, value }: FilterField) => {
    const count = form.chosen[keySubName].length
    const name = (keySubName === 'offices' && user.terminology?.office) || value
    return `${count} ${name} selected`
  }

  const presets = [
    { title: `${strings.All} ${strings.Messages}`, filter: presetFilter('ALL', fields) },
    { title: strings.Incoming, filter: presetFilter('INCOMING', fields) },
    { title: strings.Scheduled, filter: scheduledFilter(fields) },
  ]

  const buttons = (
    <>
      <ImageTextButton title={strings.Clear} onPress={onPressClear} style={styles.clear} />
      <BottomFlatButton title={strings.Apply} onPress={onPressApply} style={styles.apply} />
    </>
  )

  return (
    <ContainerComponent>
      <TopNavigationBar title={strings.Filters} right={<CancelButton />} />
      <FormBody>
        <Labelled title={strings.Contact}>
          <TwoColumns>
            <EditField placeholder={strings.Name} kind="name" value={form.name} onChange={(name) => set({ name })} />
            <EditField
              placeholder={strings.PhoneNumber}
              kind="digits"
              value={form.phone}
              onChange={(phone) => set({ phone })}
            />
          </TwoColumns>
        </Labelled>
        <Labelled title={strings.Tags}>
          <MultiTag
            choices={tags}
            value={form.tags}
            onChange={(ids) => set({ tags: ids })}
            placeholder={strings.SelectTag}
            summary={`${form.tags.length} tags selected`}
          />
        </Labelled>
        <Labelled title={strings.DateRange}>
          <TwoColumns>
            <DateField
              label={strings.From}
              value={from}
              max={to}
              onChange={(date) => setOwn({ from: date.format(SERVER_DAY) })}
            />
            <DateField
              label={strings.ToUpper}
              value={to}
              min={from}
              onChange={(date) => setOwn({ to: date.format(SERVER_DAY) })}
            />
          </TwoColumns>
        </Labelled>
        <Labelled title={strings.OtherDetails}>
          <View style={styles.fields}>
            {fields.map((field) => (
              <MultiTag
                key={field.keySubName}
                choices={field.data}
                value={form.chosen[field.keySubName]}
                onChange={(ids) => setOwn({ chosen: { ...form.chosen, [field.keySubName]: ids } })}
                placeholder={`Select ${field.value}`}
                summary={summaryOf(field)}
              />
            ))}
          </View>
        </Labelled>
        <Labelled title={`${strings.Show}:`}>
          <View style={styles.presets}>
            {presets.map((preset) => {
              const isChosen = preset.filter.filterType === form.filterType
              return (
                <Touchable
                  key={preset.title}
                  aria-pressed={isChosen}
                  onPress={() => set(preset.filter)}
                  style={[styles.preset, isChosen && styles.chosen]}
                >
                  <Text as="label" numberOfLines={1} style={isChosen ? styles.chosenText : styles.presetText}>
                    {preset.title}
                  </Text>
                </Touchable>
              )
            })}
          </View>
        </Labelled>
        {isLow && <View style={styles.buttons}>{buttons}</View>}
      </FormBody>
      {!isLow && (
        <KeyboardStickyView
          offset={{ opened: bottom }}
          style={[styles.buttons, styles.footer, { paddingBottom: bottom + space.m }]}
        >
          {buttons}
        </KeyboardStickyView>
      )}
    </ContainerComponent>
  )
}

const styles = StyleSheet.create({
  presets: { flexDirection: 'row', gap: space.s },
  apply: { flex: 1 },
  fields: { gap: space.s },
  preset: {
    height: 44,
    flexGrow: 1,
    paddingHorizontal: space.s,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.m,
    borderWidth: 1,
    borderColor: color.themeDarkGray,
  },
  chosen: { borderColor: color.themeBlue, backgroundColor: color.themeLightBlue2 },
  presetText: { color: color.gray },
  chosenText: { color: color.blueText },
  buttons: { flexDirection: 'row', gap: space.s },
  footer: {
    paddingTop: space.m,
    paddingHorizontal: space.xl,
    borderTopWidth: 1,
    borderTopColor: color.hairline,
    backgroundColor: color.white,
  },
  clear: { minWidth: 80, justifyContent: 'center' },
})
