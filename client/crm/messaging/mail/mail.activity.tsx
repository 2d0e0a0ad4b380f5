import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { useText } from '#client/crm/messaging/mail/copy.ts'
import type { FeatureActivities } from '#client/crm/records/shared/ActivityView.ts'
import { outcomeLabel } from '#client/email/shared/outgoingStatusLabel.ts'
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

/** Where whoever reads what was written takes it for sent otherwise. */
function SentOutcome({ outcome, not_before }: CrmActivityEvent<'EMAIL_SENT'>) {
  const t = useText()
  const { language } = useLanguage()
  const { instant } = useCrmFormatters()
  if (!outcome) return null
  return (
    <span className="type-caption text-muted">
      {not_before ? t('Leaves {0}', instant(not_before)) : outcomeLabel(outcome, language)}
    </span>
  )
}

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
        <>
          <SentOutcome {...event} />
          <Words person={event.to} subject={event.subject} />
        </>
      ),
    },
  },
} satisfies FeatureActivities
