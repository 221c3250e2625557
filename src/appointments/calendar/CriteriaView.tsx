import { Fragment, useState } from 'react'
import { ScrollView, StyleSheet, View } from 'react-native'
import { strings } from '@/app/strings'
import { color, listColumn, radius, space } from '@/app/theme'
import { isSameId } from '@/app/values'
import { AppIcon } from '@/app/widgets/AppIcon'
import { ChoiceRow } from '@/app/widgets/DropDown'
import { Dialog, TwoButtons } from '@/app/widgets/Overlay'
import { Text } from '@/app/widgets/Text'
import { Touchable } from '@/app/widgets/Touchable'
import { nameOf } from '@/appointments/names'
import type { CalendarView } from '@/services/appointments'
import type { Id } from '@/services/records'
import { allProviders } from './schedule'
import type { useCalendarView } from './useCalendarView'

type Group = { filterType: CalendarView['filterType']; title: string; choices: { id?: Id; name: string }[] }

const isChoice = (view: CalendarView, { filterType }: Group, id?: Id) =>
  view.filterType === filterType && isSameId(view.filterItem ?? 'all', id ?? 'all')

function titleOf(view: CalendarView, groups: Group[]) {
  const [choice] = groups.flatMap((group) => group.choices.filter(({ id }) => isChoice(view, group, id)))
  return choice?.name ?? `${view.filterType === 'provider' ? strings.Provider : strings.Service} ${view.filterItem}`
}

/** Shows whose appointments the calendar displays. A press opens the dialog in which the user chooses others. */
export function CriteriaField({
  view,
  providers,
  services,
  isLocked,
  choose,
  retry,
}: ReturnType<typeof useCalendarView>) {
  const [isOpen, setOpen] = useState(false)
  const all = { name: strings.All }
  const groups: Group[] = [
    {
      filterType: 'provider',
      title: strings.Providers,
      choices: [all, ...(providers ?? []).map((provider) => ({ id: provider.id, name: nameOf(provider) }))],
    },
    {
      filterType: 'service',
      title: strings.Services,
      choices: [all, ...(services ?? []).map(({ id, name }) => ({ id, name: name ?? '' }))],
    },
  ]
  const name = view ? titleOf(view, groups) : ''

  const onPress = () => {
    retry()
    setOpen(true)
  }

  const onSubmit = (chosen: CalendarView) => {
    setOpen(false)
    choose(chosen)
  }

  return (
    <View style={styles.line}>
      <Touchable
        accessibilityLabel={`${strings.DisplayCalendar}, ${name}`}
        disabled={isLocked}
        onPress={onPress}
        style={[styles.field, isLocked && styles.locked]}
      >
        <Text as="label" style={styles.label}>
          {strings.DisplayCalendar}
        </Text>
        <Text as="name" numberOfLines={1} style={styles.name}>
          {name}
        </Text>
        {!isLocked && <AppIcon name="caret-down" size={16} />}
      </Touchable>
      {isOpen && (
        <CriteriaView groups={groups} view={view ?? allProviders} onSubmit={onSubmit} onClose={() => setOpen(false)} />
      )}
    </View>
  )
}

type Props = { groups: Group[]; view: CalendarView; onSubmit: (view: CalendarView) => void; onClose: () => void }

function CriteriaView({ groups, view, onSubmit, onClose }: Props) {
  const [picked, setPicked] = useState(view)
  return (
    <Dialog
      title={strings.DisplayCalendar}
      onClose={onClose}
      hasList
      buttons={
        <TwoButtons
          cancel={{ title: strings.Cancel, onPress: onClose }}
          submit={{ title: strings.Submit, onPress: () => onSubmit(picked) }}
        />
      }
    >
      <ScrollView style={styles.groups}>
        {groups.map((group) => (
          <Fragment key={group.filterType}>
            <Text as="label" accessibilityRole="header" style={styles.group}>
              {group.title}
            </Text>
            {group.choices.map(({ id, name }) => (
              <ChoiceRow
                key={id ?? 'all'}
                title={name}
                isChosen={isChoice(picked, group, id)}
                onPress={() => setPicked({ filterType: group.filterType, filterItem: id })}
              />
            ))}
          </Fragment>
        ))}
      </ScrollView>
    </Dialog>
  )
}

const styles = StyleSheet.create({
  line: { ...listColumn, paddingHorizontal: space.l, paddingTop: space.m },
  field: {
    height: 44,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.m,
    paddingHorizontal: space.m,
    borderRadius: radius.m,
    borderWidth: 1,
    borderColor: color.themeDarkGray,
  },
  locked: { backgroundColor: color.themeLightGray },
  label: { color: color.gray },
  name: { flex: 1, textAlign: 'right' },
  groups: { flexGrow: 0, flexShrink: 1, maxHeight: 498 },
  group: { paddingVertical: space.s, paddingHorizontal: 14, color: color.gray, backgroundColor: color.themeLightGray },
})
