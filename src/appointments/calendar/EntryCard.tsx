import { StyleSheet, View } from 'react-native'
import { getContrastYIQ, readableColor } from '@/app/colors'
import { serverTime } from '@/app/dateUtils'
import { strings } from '@/app/strings'
import { color, radius, space } from '@/app/theme'
import { isOn } from '@/app/values'
import { AppIcon, hasIcon } from '@/app/widgets/AppIcon'
import { Text } from '@/app/widgets/Text'
import { Touchable } from '@/app/widgets/Touchable'
import { nameOf } from '@/appointments/names'
import type { CalendarEntry } from './schedule'

type Fact = [label: string, value: string | null | undefined]
type Card = { background: string; title?: string; icon?: string; facts: Fact[] }

function cardOf(entry: CalendarEntry): Card {
  if (entry.type === 'other') return { background: color.white, facts: [] }
  if (entry.type === 'unavailables') {
    const facts: Fact[] = [
      [strings.Type, isOn(entry.is_free) ? 'Free' : ''],
      [strings.Notes, entry.notes],
    ]
    return { background: color.themeLightGreen, title: 'Busy', facts }
  }
  const { customer, service, provider } = entry
  return {
    background: /^#[0-9a-f]{6}$/i.exec(entry.color ?? '')?.[0] ?? color.themeBlue,
    title: `${nameOf(customer)} - - ${service?.name ?? ''}`,
    icon: entry.status_icon?.replaceAll('fa fa-', ''),
    facts: [
      ['Customer', nameOf(customer)],
      [strings.Phone, customer?.phone_mobile],
      [strings.Service, service?.name],
      [strings.Provider, nameOf(provider)],
      [strings.Status, entry.status],
    ],
  }
}

const clock = (time?: string | null) => serverTime(time)?.format('hh:mm A') ?? ''

type Props = { entry: CalendarEntry; onPress: () => void; onLongPress: () => void }

/** The card of an appointment, in the appointment's own color, or of a provider's busy time. */
export function EntryCard({ entry, ...presses }: Props) {
  const { background, title, icon, facts } = cardOf(entry)
  const textColor = getContrastYIQ(background)
  // Under white text, a background that isn't dark enough is darkened.
  const backgroundColor = textColor === '#ffffff' ? readableColor(background) : background
  const text = { selectable: false, style: { color: textColor } }

  return (
    <Touchable
      {...presses}
      disabled={entry.type === 'other'}
      style={[styles.card, { backgroundColor }]}
      pressed={styles.pressed}
    >
      <View style={styles.head}>
        <Text as="strongName" numberOfLines={1} {...text} style={[text.style, styles.title]}>
          {title}
        </Text>
        {icon && hasIcon(icon) ? <AppIcon name={icon} size={16} color={textColor} /> : null}
      </View>
      <View style={styles.facts}>
        <Text as="label" {...text}>
          {strings.Start}: {clock(entry.start_datetime)}
        </Text>
        <Text as="label" {...text}>
          {strings.End}: {clock(entry.end_datetime)}
        </Text>
      </View>
      <View style={styles.facts}>
        {facts
          .filter(([, value]) => value)
          .map(([label, value]) => (
            <Text key={label} as="small" numberOfLines={2} {...text}>
              {label}: {value}
            </Text>
          ))}
      </View>
    </Touchable>
  )
}

const styles = StyleSheet.create({
  card: { flex: 1, gap: 2, paddingVertical: space.s, paddingHorizontal: space.m, borderRadius: radius.m },
  pressed: { opacity: 0.8 },
  head: { flexDirection: 'row', alignItems: 'center', gap: space.s },
  title: { flex: 1 },
  facts: { flexDirection: 'row', flexWrap: 'wrap', columnGap: space.m },
})
