import { useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { strings } from '@/app/strings'
import { color, space } from '@/app/theme'
import { ImageTextButton } from '@/app/widgets/Buttons'
import { SingleTag } from '@/app/widgets/Choosers'
import { EditField } from '@/app/widgets/Fields'
import { IconButton } from '@/app/widgets/IconButton'
import { TwoButtonSheet } from '@/app/widgets/Overlay'
import { Text } from '@/app/widgets/Text'
import { CONTACT_FILTER_FIELDS, CONTACT_FILTER_OPERATORS, type ContactFilterCriterion } from './contactFilter'

type Props = {
  filters: readonly ContactFilterCriterion[]
  onPressClose: () => void
  onPressApply: (criteria: ContactFilterCriterion[]) => void
}

const blank: ContactFilterCriterion = { filterType: '', filterSign: 'CONTAINS', filterKey: '' }

/** A sheet that edits the filter criteria. Changes take effect with "Apply". */
export function ContactFilterView({ filters, onPressClose, onPressApply }: Props) {
  const [rows, setRows] = useState(() => filters.map((criterion, key) => ({ key, criterion })))
  const add = () => setRows([...rows, { key: (rows.at(-1)?.key ?? 0) + 1, criterion: blank }])

  return (
    <TwoButtonSheet
      isLow
      title={strings.FilterContacts}
      cancel={{ title: strings.Cancel, onPress: onPressClose }}
      submit={{ title: strings.Apply, onPress: () => onPressApply(rows.map(({ criterion }) => criterion)) }}
    >
      <View style={styles.body}>
        <ImageTextButton title={strings.AddFilter} leftIcon="plus" onPress={add} style={styles.add} />
        {rows.map((row, index) => (
          <Criterion
            key={row.key}
            title={`${index + 1}. Filter Criteria`}
            value={row.criterion}
            onChange={(criterion) => setRows(rows.map((each) => (each === row ? { ...row, criterion } : each)))}
            onRemove={() => setRows(rows.filter((each) => each !== row))}
          />
        ))}
      </View>
    </TwoButtonSheet>
  )
}

/** The ids are positions, because several fields have the same key. */
const fieldChoices = CONTACT_FILTER_FIELDS.map(({ title }, place) => ({ id: String(place), title }))

type CriterionProps = {
  title: string
  value: ContactFilterCriterion
  onChange: (criterion: ContactFilterCriterion) => void
  onRemove: () => void
}

function Criterion({ title, value, onChange, onRemove }: CriterionProps) {
  const place = CONTACT_FILTER_FIELDS.findIndex(({ key }) => key === value.filterType)
  return (
    <View role="group" aria-label={title} style={styles.criterion}>
      <View style={styles.heading}>
        <Text as="name">{title}</Text>
        <IconButton icon="trash-alt" label={`Remove ${title}`} size={16} color={color.redStrong} onPress={onRemove} />
      </View>
      <SingleTag
        label="Filter Type"
        placeholder={strings.SelectFilterType}
        choices={fieldChoices}
        value={place < 0 ? '' : String(place)}
        onChange={(id) => onChange({ ...value, filterType: CONTACT_FILTER_FIELDS[Number(id)]?.key ?? '' })}
      />
      <SingleTag
        label="Operator"
        placeholder=""
        choices={CONTACT_FILTER_OPERATORS}
        value={value.filterSign}
        onChange={(filterSign) => onChange({ ...value, filterSign })}
      />
      <EditField
        placeholder={strings.FilterKey}
        autoCorrect={false}
        value={value.filterKey}
        onChange={(filterKey) => onChange({ ...value, filterKey })}
      />
    </View>
  )
}

const styles = StyleSheet.create({
  body: { gap: space.s, paddingHorizontal: space.xl, paddingTop: space.s },
  add: { alignSelf: 'flex-start' },
  criterion: { gap: space.s, paddingBottom: space.s, borderTopWidth: 1, borderTopColor: color.hairline },
  heading: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', marginBottom: -space.s },
})
