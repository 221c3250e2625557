import { FilterView, RangeFields } from '@/admin/reports/FilterView'
import { strings } from '@/app/strings'
import { withFirst, type QueryState, type Choice } from '@/app/widgets/choices'
import { MultiTag, SingleTag } from '@/app/widgets/Choosers'
import { Labelled } from '@/app/widgets/Fields'
import { useField, type Form } from '@/frames/form'
import { ALL_OFFICES, lastDays, type DashboardActivity, type DashboardFilter } from './activity'

const timeFrames = ['7', '30'].map((id) => ({ id, title: `${id} ${strings.Days}` }))

type Props = {
  form: Form<DashboardFilter>
  offices: QueryState<Choice[]>
  activities: DashboardActivity[]
  onPressApply: () => void
}

export function DashboardFilterView({ form, offices, activities, onPressApply }: Props) {
  const office = useField(form, 'office')
  const timeFrame = useField(form, 'timeFrame')
  const metrics = useField(form, 'metrics')
  const selected = `${metrics.value.length} ${strings.Activity} selected`

  return (
    <FilterView onPressApply={onPressApply}>
      <Labelled title={strings.SelectOffice}>
        <SingleTag
          label={strings.SelectOffice}
          placeholder={strings.AllOffices}
          choices={withFirst(ALL_OFFICES, offices)}
          known={[office.value]}
          value={office.value.id}
          onChange={(chosen) => office.onChange(offices.data?.find(({ id }) => id === chosen) ?? ALL_OFFICES)}
        />
      </Labelled>
      <Labelled title={strings.TimeFrame}>
        <SingleTag
          label={strings.TimeFrame}
          placeholder={strings.TimeFrame}
          choices={timeFrames}
          value={timeFrame.value}
          onChange={(days) => form.set({ timeFrame: days, ...lastDays(Number(days)) })}
        />
      </Labelled>
      <RangeFields form={form} />
      <Labelled title={strings.Activity}>
        <MultiTag
          {...metrics}
          label={strings.Activity}
          placeholder={selected}
          summary={selected}
          choices={activities.map(({ code, title }) => ({ id: code, title }))}
        />
      </Labelled>
    </FilterView>
  )
}
