import { Fragment, useState, type ReactNode } from 'react'
import { Platform, StyleSheet, View } from 'react-native'
import { useIsPainted } from '@/app/afterPaint'
import { strings } from '@/app/strings'
import { color, radius, space } from '@/app/theme'
import { AppIcon } from '@/app/widgets/AppIcon'
import type { Choices } from '@/app/widgets/choices'
import { OptionsField } from '@/app/widgets/OptionsField'
import { Text } from '@/app/widgets/Text'
import { Touchable } from '@/app/widgets/Touchable'
import { useEntryField, useFormPart } from '@/campaigns/editing'
import { slotsInUse, type SlotPosition } from '@/campaigns/form'
import { useServices } from '@/campaigns/queries'
import type { Id } from '@/services/records'

const inBrowser = Platform.OS === 'web'

const repeat = (count: number, render: (index: number) => ReactNode) =>
  Array.from({ length: count }, (_, index) => <Fragment key={index}>{render(index)}</Fragment>)

export function EachEntry({ children }: { children: (entry: number) => ReactNode }) {
  const count = useFormPart(({ entries }) => entries.length)
  return repeat(count, children)
}

export function EachSlot({ entry, children }: { entry: number; children: (at: SlotPosition) => ReactNode }) {
  const count = useFormPart(({ entries }) => (entries[entry] ? slotsInUse(entries[entry]).length : 0))
  return repeat(count, (slot) => children({ entry, slot }))
}

/**
 * The frame of an entry. A form may have dozens, which would make typing slow in a browser. `contentVisibility` lets
 * the browser skip the cards that are off screen. It is set after the first paint, when their heights are known.
 */
export function Card({ entry, children }: { entry: number; children: ReactNode }) {
  const isMeasured = useIsPainted(inBrowser)
  return (
    <View
      role="group"
      aria-label={`Entry ${entry + 1}`}
      style={[styles.card, inBrowser && styles.keepsHeight, isMeasured && styles.skippable]}
    >
      {children}
    </View>
  )
}

type EntryProps = { entry: number; title: string; chooser: ReactNode; children: ReactNode }

/** A card that shows who an entry is for, and its messages when unfolded. The first stored entry starts unfolded. */
export function EntryCard({ entry, title, chooser, children }: EntryProps) {
  const isFirstStored = useFormPart(({ entries }) => entry === 0 && entries.length > 1)
  const [isOpen, setOpen] = useState(isFirstStored)
  return (
    <Card entry={entry}>
      <View>
        <Touchable
          accessibilityLabel={title}
          aria-expanded={isOpen}
          onPress={() => setOpen(!isOpen)}
          style={styles.head}
          pressed={styles.pressed}
        >
          <Text as="name" style={styles.fill}>
            {title}
          </Text>
          <AppIcon name={isOpen ? 'chevron-up' : 'chevron-down'} size={16} color={color.themeBlue} />
        </Touchable>
        {chooser}
      </View>
      {isOpen && children}
    </Card>
  )
}

type KeyProps = { entry: number; choices: Choices; label: string; hint: string }

/** Chooses the tags or services of an entry. Several entries may have the same ones. */
export function KeyChooser({ entry, ...chooser }: KeyProps) {
  const [keys = [], setKeys] = useEntryField(entry, 'keys')
  return <OptionsField {...chooser} summary={`${keys.length} Selected`} value={keys} onChange={setKeys} />
}

type ServiceProps = { title: string; hint?: string; clientIds?: Id; children: (entry: number) => ReactNode }

/** A card for each entry, for campaigns whose entries are for appointment services. */
export function ServiceCards({ title, hint = strings.SelectTag, clientIds, children }: ServiceProps) {
  const services = useServices(clientIds)
  return (
    <EachEntry>
      {(entry) => (
        <EntryCard
          entry={entry}
          title={title}
          chooser={<KeyChooser entry={entry} choices={services} label={strings.SelectService} hint={hint} />}
        >
          {children(entry)}
        </EntryCard>
      )}
    </EachEntry>
  )
}

/** One message of several, with a heading. `beside` is shown at the end of the heading. */
export const Step = ({ title, beside, children }: { title: string; beside?: ReactNode; children: ReactNode }) => (
  <View role="group" aria-label={title} style={styles.step}>
    <View style={styles.stepHead}>
      <View style={styles.dot} />
      <Text as="strongName" style={styles.fill}>
        {title}
      </Text>
      {beside}
    </View>
    {children}
  </View>
)

const styles = StyleSheet.create({
  fill: { flex: 1 },
  // Wider than the form, so that the fields inside lose little of its width.
  card: {
    gap: space.l,
    marginHorizontal: -space.m,
    padding: space.m,
    borderRadius: radius.m,
    backgroundColor: color.themeLightGray,
  },
  keepsHeight: { containIntrinsicHeight: 'auto 120px' } as object,
  skippable: { contentVisibility: 'auto' } as object,
  head: {
    minHeight: 44,
    marginTop: -space.s,
    paddingRight: space.m,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.s,
  },
  pressed: { opacity: 0.6 },
  step: { gap: space.m, paddingTop: space.m, borderTopWidth: 1, borderTopColor: color.hairline },
  stepHead: { minHeight: 24, flexDirection: 'row', alignItems: 'center', gap: space.s },
  dot: { width: 10, height: 10, borderRadius: radius.pill, backgroundColor: color.themeBlue },
})
