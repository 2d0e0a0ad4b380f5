import type { FeatureActivities } from '#client/crm/records/shared/ActivityView.ts'
import { RiridaMail } from '#client/ui/icons/RiridaMail.ts'
import type { CrmActivityEvent } from '#common/crm/records/timeline.ts'

const Words = ({ person, subject }: { person: string; subject: string }) => (
  <>
    <bdi>{person}</bdi>
    <span dir="auto" className="block text-muted">
      {subject}
    </span>
  </>
)

export default {
  follows: ['CrmEmailConnection', 'RetrievedMessage', 'OutgoingEmail'],
  views: {
    EMAIL_RECEIVED: {
      nameOf: () => ['Email received', 'دریافت ایمیل', 'E-posta alındı'],
      iconOf: () => RiridaMail,
      Content: ({ event }: { event: CrmActivityEvent<'EMAIL_RECEIVED'> }) => (
        <Words person={event.from} subject={event.subject} />
      ),
    },
    EMAIL_SENT: {
      nameOf: () => ['Email written', 'نوشتن ایمیل', 'E-posta yazıldı'],
      iconOf: () => RiridaMail,
      Content: ({ event }: { event: CrmActivityEvent<'EMAIL_SENT'> }) => (
        <Words person={event.to} subject={event.subject} />
      ),
    },
  },
} satisfies FeatureActivities
