import { strings } from '@/app/strings'
import { textOf } from '@/app/values'
import { SectionTitle } from '@/app/widgets/Layout'
import { companyPlan, readPlan, writePlan, type WorkingPlan } from '@/appointments/plan/workingPlan'
import { WorkingBreaks, WorkingDays } from '@/appointments/plan/WorkingPlanEditor'
import { textRow } from './rows'
import type { Control, Setting } from './setting'
import { SettingField, SettingsScreen } from './SettingsScreen'

const Days = (plan: Control<WorkingPlan>) => <WorkingDays variant={companyPlan} {...plan} />
const Breaks = (plan: Control<WorkingPlan>) => <WorkingBreaks variant={companyPlan} {...plan} />

const timeout = textRow('book_advance_timeout', 'Timeout (Minutes)', { kind: 'digits', placeholder: 'Timeout' })

/** For an account without a stored plan. Isn't sent unless the user changes it. */
const noPlan = readPlan('{}', companyPlan)

const plan: Setting<WorkingPlan> = {
  name: 'company_working_plan',
  label: strings.WorkingPlan,
  control: Days,
  read: (stored) => (stored === undefined ? noPlan : readPlan(textOf(stored), companyPlan)),
  write: (value) => (value === noPlan ? undefined : writePlan(value, companyPlan)),
}

const rows = [timeout, plan]

/** Edits when customers can book appointments: the company's working plan and the advance timeout. */
export const ApptBusinessLogic = () => (
  <SettingsScreen title={strings.BusinessLogic} rows={rows}>
    {(form) => (
      <>
        <SectionTitle>{plan.label}</SectionTitle>
        <SettingField form={form} of={plan} />
        <SectionTitle>Book Advance Timeout</SectionTitle>
        <SettingField form={form} of={timeout} />
        <SettingField form={form} of={plan} control={Breaks} />
      </>
    )}
  </SettingsScreen>
)
