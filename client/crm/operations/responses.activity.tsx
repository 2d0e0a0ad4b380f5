import type { FeatureActivities } from '#client/crm/records/shared/ActivityView.ts'
import { RiridaReply } from '#client/ui/icons/RiridaReply.ts'

export default {
  follows: ['CrmServiceEvent'],
  views: {
    RESPONSE_RECORDED: {
      nameOf: () => ['Response recorded', 'پاسخ ثبت شد', 'Yanıt verildi'],
      iconOf: () => RiridaReply,
      Content: ({ event }) => (
        <p dir="auto" className="whitespace-pre-line">
          {event.evidence}
        </p>
      ),
    },
  },
} satisfies FeatureActivities
