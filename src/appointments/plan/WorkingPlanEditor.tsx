import { useState } from 'react'
import { StyleSheet, useWindowDimensions, View } from 'react-native'
import { strings } from '@/app/strings'
import { capitalizeFirstLetter } from '@/app/stringUtils'
import { color, space } from '@/app/theme'
import { timeOf } from '@/app/timeOfDay'
import { CheckBox, ImageTextButton } from '@/app/widgets/Buttons'
import { SingleOptionsView } from '@/app/widgets/ChoiceDialog'
import { PickerBox } from '@/app/widgets/DateField'
import { placeKey } from '@/app/widgets/doubleTap'
import { IconButton } from '@/app/widgets/IconButton'
import { Note, SectionTitle } from '@/app/widgets/Layout'
import { Text } from '@/app/widgets/Text'
import { HoursHeading, HoursLine } from '@/app/widgets/WeekHours'
import {
  DAY_KEYS,
  hasHours,
  PLAN_CLOCK,
  type BreakRow,
  type PlanVariant,
  type WorkingDayRow,
  type WorkingPlan,
} from './workingPlan'

type Props = { variant: PlanVariant; value: WorkingPlan; onChange: (plan: WorkingPlan) => void; disabled?: boolean }

const withChange = <Row,>(rows: Row[], row: Row, change: Partial<Row>) =>
  rows.map((each) => (each === row ? { ...row, ...change } : each))

/** The clock settings of a row. While a row has no start time, its end time can't be earlier than now. */
const clock = () => ({ pattern: PLAN_CLOCK, earliest: timeOf(new Date()) })

const noHours = { start: '', end: '' }

/** The upper half of the plan editor: the working days and their hours */
export function WorkingDays({ variant, value: plan, onChange, disabled }: Props) {
  const change = (row: WorkingDayRow, to: Partial<WorkingDayRow>) =>
    onChange({ ...plan, days: withChange(plan.days, row, { ...to, incomplete: undefined }) })

  return (
    <View style={styles.rows}>
      <HoursHeading />
      {plan.days.map((row) => {
        const name = capitalizeFirstLetter(row.day)
        return (
          <HoursLine
            key={row.day}
            {...clock()}
            of={name}
            hours={row.isSelect || variant.showsHoursOfDayOff ? row : noHours}
            format={variant.dayFormat}
            disabled={disabled || !row.isSelect}
            onChange={(hours) => change(row, hours)}
          >
            <CheckBox
              label={name}
              checked={row.isSelect}
              disabled={disabled}
              onChange={(isSelect) => change(row, { isSelect })}
            />
          </HoursLine>
        )
      })}
    </View>
  )
}

const opened = { isEdit: true, isSelect: true }
const closed = { isEdit: false, isSelect: false }

/** In narrower windows, a break's row has space for "Mon" only. */
const MIN_WIDTH_FOR_FULL_DAY_NAMES = 360

/** The lower half of the plan editor: the breaks */
export function WorkingBreaks({ variant, value: plan, onChange, disabled }: Props) {
  const setBreaks = (breaks: BreakRow[]) => onChange({ ...plan, breaks })
  const isShort = useWindowDimensions().width < MIN_WIDTH_FOR_FULL_DAY_NAMES
  return (
    <View style={styles.rows}>
      <SectionTitle>Breaks</SectionTitle>
      <Note>Add the working breaks during each day. During breaks the provider will not accept any appointments.</Note>
      {!disabled && (
        <ImageTextButton
          leftIcon="plus"
          title={strings.AddBreak}
          onPress={() => setBreaks([{ ...variant.newBreak, ...opened }, ...plan.breaks])}
          style={styles.add}
        />
      )}
      {variant.hasBreakHeading && plan.breaks.length > 0 && (
        <View style={styles.wrapping}>
          <View style={styles.fields}>
            <HoursHeading isShort={isShort} />
          </View>
          <View style={styles.buttons} />
        </View>
      )}
      {plan.breaks.map((row, place) => (
        <View key={placeKey(plan.breaks, place)} style={styles.break}>
          <Break
            {...{ variant, row, disabled, isShort }}
            onChange={(change) => setBreaks(withChange(plan.breaks, row, change))}
            onRemove={() => setBreaks(plan.breaks.filter((each) => each !== row))}
          />
          {row.day !== '' && !hasHours(row.day, plan, variant) && (
            <Text as="preview" style={styles.warning}>
              {capitalizeFirstLetter(row.day)} is no working day, so this break won’t be saved.
            </Text>
          )}
        </View>
      ))}
    </View>
  )
}

type BreakProps = Pick<Props, 'variant' | 'disabled'> & {
  row: BreakRow
  isShort: boolean
  onChange: (change: Partial<BreakRow>) => void
  onRemove: () => void
}

function Break({ variant, row, disabled, isShort, onChange, onRemove }: BreakProps) {
  const [isChoosingDay, setChoosingDay] = useState(false)
  const day = capitalizeFirstLetter(row.day)
  const shownDay = isShort ? day.slice(0, 3) : day
  const name = `${day} Break`.trim()
  const remove = { label: `${strings.Delete} ${name}`, size: 16, color: color.redStrong, onPress: onRemove }
  const blue = { size: 16, color: color.themeBlue }

  return (
    <View style={styles.wrapping}>
      <View style={styles.fields}>
        <HoursLine
          {...clock()}
          of={name}
          hours={row}
          format="h:mm A"
          hints={variant.breakHints}
          disabled={!row.isEdit}
          isShort={isShort}
          onChange={onChange}
        >
          {row.isEdit ? (
            <PickerBox
              isNarrow
              label="Break Day"
              text={shownDay}
              placeholder={strings.Day}
              onPress={() => setChoosingDay(true)}
            />
          ) : (
            <Text accessibilityLabel={day}>{shownDay}</Text>
          )}
        </HoursLine>
      </View>
      {row.isEdit && (
        <View style={styles.buttons}>
          <IconButton
            {...blue}
            icon="check"
            label={`${strings.Confirm} ${name}`}
            disabled={!variant.canCloseBreak(row)}
            onPress={() => onChange(closed)}
          />
          {variant.canRemoveOpenBreak && <IconButton {...remove} icon="ban" />}
        </View>
      )}
      {!row.isEdit && !disabled && (
        <View style={styles.buttons}>
          <IconButton {...blue} icon="pen" label={`${strings.Edit} ${name}`} onPress={() => onChange(opened)} />
          <IconButton {...remove} icon="trash-alt" />
        </View>
      )}
      {isChoosingDay && (
        <SingleOptionsView
          title={strings.SelectDaysOfWeek}
          options={DAY_KEYS}
          labelOf={capitalizeFirstLetter}
          chosen={DAY_KEYS.find((key) => key === row.day.toLowerCase())}
          onClose={() => setChoosingDay(false)}
          onSubmit={(chosen) => {
            setChoosingDay(false)
            onChange({ day: chosen })
          }}
        />
      )}
    </View>
  )
}

const styles = StyleSheet.create({
  rows: { gap: space.s },
  add: { alignSelf: 'flex-start' },
  break: { paddingTop: space.s, borderTopWidth: 1, borderTopColor: color.hairline },
  // The buttons wrap below the fields if there is no space beside them.
  wrapping: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'flex-end' },
  fields: { flexGrow: 1, flexBasis: 190 },
  buttons: { width: 88, flexDirection: 'row', marginRight: -14 },
  warning: { color: color.redStrong, marginTop: space.xs },
})
