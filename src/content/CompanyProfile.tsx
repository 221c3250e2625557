import { strings } from '@/app/strings'
import { isEmail } from '@/app/stringUtils'
import { isOn } from '@/app/values'
import { dataOf } from '@/calls/runCall'
import { useQuery } from '@/calls/useQuery'
import { Editor, WithRecord, type Mode } from '@/frames/Editor'
import { check, required, useForm, type Check } from '@/frames/form'
import { CheckField, InputField } from '@/frames/FormFields'
import { getCompanyDetails, updateCompanyDetails, type CompanyDetail } from '@/services/companyProfile'

const toValues = (company: CompanyDetail) => ({
  clientName: company.clientName ?? '',
  companyName: company.companyName ?? '',
  clientEmail: company.clientEmail ?? '',
  sendWeeklyReport: isOn(company.sendWeeklyReport),
  sendWeeklyReportTo: company.sendWeeklyReportTo ?? '',
})

type Values = ReturnType<typeof toValues>

const checks: Check<Values>[] = [
  required('clientName', strings.PleaseEnterAccountHolderName),
  required('companyName', strings.PleaseEnterCompanyName),
  required('clientEmail', strings.PleaseEnterEmail),
  check('clientEmail', strings.PleaseEnterValidEmail, ({ clientEmail }) => isEmail(clientEmail)),
  check(
    'sendWeeklyReportTo',
    strings.PleaseEnterSendWeeklyEmail,
    ({ sendWeeklyReport, sendWeeklyReportTo: to }) => !sendWeeklyReport || to.trim() !== '',
  ),
  check(
    'sendWeeklyReportTo',
    strings.PleaseEnterValidSendWeeklyEmail,
    ({ sendWeeklyReportTo: to }) => to.trim() === '' || isEmail(to),
  ),
]

const mode: Mode<Values> = {
  title: strings.CompanyProfile,
  button: strings.Update,
  save: (values) =>
    updateCompanyDetails({
      clientEmail: values.clientEmail.trim(),
      clientName: values.clientName.trim(),
      companyName: values.companyName.trim(),
      sendWeeklyReport: String(values.sendWeeklyReport),
      sendWeeklyReportTo: values.sendWeeklyReportTo.trim(),
    }),
  done: 'Company detail updated successfully.',
  stays: true,
}

/** Edits the details of the account holder and the company, and who gets the weekly report. */
export function CompanyProfile() {
  const company = useQuery({ queryKey: ['companyProfile'], queryFn: () => dataOf(getCompanyDetails()) })
  return (
    <WithRecord title={strings.CompanyProfile} record={company}>
      {(record) => <CompanyForm company={record} />}
    </WithRecord>
  )
}

function CompanyForm({ company }: { company: CompanyDetail }) {
  const form = useForm(() => toValues(company))
  return (
    <Editor form={form} mode={mode} checks={checks}>
      <InputField form={form} name="clientName" label={strings.AccountHolderName} kind="name" />
      <InputField form={form} name="companyName" label={strings.CompanyName} />
      <InputField form={form} name="clientEmail" label={strings.Email} kind="email" />
      <CheckField form={form} name="sendWeeklyReport" label={strings.ReceiveWeeklyPerformanceEmails} />
      <InputField form={form} name="sendWeeklyReportTo" label={strings.SendWeeklyPerformanceEmailsTo} kind="email" />
    </Editor>
  )
}
