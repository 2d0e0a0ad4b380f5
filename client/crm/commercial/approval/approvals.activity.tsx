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
  APPROVED: ['Internally approved', 'همکاران تأیید کردند', 'Onaylandı'],
  REJECTED: ['Internally rejected', 'همکاران رد کردند', 'Onaylanmadı'],
} as const
const outcomes = {
  ACCEPTED: [
    'How you know that the customer has accepted',
    'مدرک پذیرش مشتری',
    'Müşterinin kabul ettiği nereden biliniyor',
  ],
  DECLINED: ['How you know that the customer has declined', 'مدرک رد مشتری', 'Müşterinin reddettiği nereden biliniyor'],
  VOIDED: ['Reason for voiding', 'دلیل ابطال', 'Neden geçersiz'],
} as const

export default {
  follows: ['CrmQuoteApproval', 'CrmQuoteVersion'],
  views: {
    QUOTE_APPROVAL: { nameOf: ({ state }) => answers[state], iconOf: () => RiridaFileCheck, Content: Evidence },
    QUOTE_OUTCOME: { nameOf: ({ status }) => outcomes[status], iconOf: () => RiridaReceipt, Content: Evidence },
  },
} satisfies FeatureActivities
