import type { FeatureActivities } from '#client/crm/records/shared/ActivityView.ts'
import { RiridaFileCheck } from '#client/ui/icons/RiridaFileCheck.ts'
import { RiridaReceipt } from '#client/ui/icons/RiridaReceipt.ts'

const Evidence = ({ event: { evidence } }: { event: { evidence?: string } }) =>
  evidence ? (
    <q className="whitespace-pre-wrap" dir="auto">
      {evidence}
    </q>
  ) : null

const answers = {
  PENDING: ['Approval requested', 'درخواست تأیید', 'Onay istendi'],
  APPROVED: ['Internally approved', 'تأیید داخلی شده', 'İçeriden onaylandı'],
  REJECTED: ['Internally rejected', 'رد داخلی شده', 'İçeriden reddedildi'],
} as const
const outcomes = {
  ACCEPTED: ['Evidence of the customer’s acceptance', 'مستند پذیرش مشتری', 'Müşteri kabulünün dayanağı'],
  DECLINED: ['Evidence that the customer has declined', 'مستند رد مشتری', 'Müşteri reddinin dayanağı'],
  VOIDED: ['Reason for voiding', 'دلیل ابطال', 'Geçersiz kılma nedeni'],
} as const

export default {
  follows: ['CrmQuoteApproval', 'CrmQuoteVersion'],
  views: {
    QUOTE_APPROVAL: { nameOf: ({ state }) => answers[state], iconOf: () => RiridaFileCheck, Content: Evidence },
    QUOTE_OUTCOME: { nameOf: ({ status }) => outcomes[status], iconOf: () => RiridaReceipt, Content: Evidence },
  },
} satisfies FeatureActivities
