import { useParams } from '@/app/navigation/routes'
import { ReportList } from './ReportList'
import { creditUsage, fundUsage } from './reports'

/** Shows how the account's credits, or its funds, were bought and spent. */
export function CreditUsage() {
  const type = useParams<'CreditUsage'>()?.type
  return type === 'CREDIT_USAGE' ? <ReportList report={creditUsage} /> : <ReportList report={fundUsage} />
}
