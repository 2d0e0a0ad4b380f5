import { useText } from '#client/crm/messaging/campaigns/copy.ts'
import type { QualificationReason } from '#common/crm/messaging/campaigns/records.ts'

/** Why a customer gets no text. */
export function useReasonWords() {
  const t = useText()
  const several = t('Multiple phones; choose one exact contact')
  const texts: Record<QualificationReason, string> = {
    OPERATOR_EXCLUDED: t('Excluded by your review'),
    CONTACT_REQUIRED: t('Choose an exact contact'),
    MULTIPLE_CONTACTS: several,
    CONTACT_AMBIGUOUS: several,
    RELATIONSHIP_REQUIRED: t('Choose this person through the original company relationship'),
    CONSENT_REQUIRED: t('Exact-purpose consent required'),
    DESTINATION_OPTED_OUT: t('Opted out'),
    DESTINATION_CONFLICT: t('Destination conflict; review native customer identity'),
    CONTACT_CHANGED: t('The selected contact changed'),
    CUSTOMER_ARCHIVED: t('The customer was archived'),
    RELATIONSHIP_CHANGED: t('The original relationship changed'),
    PROVIDER_INPUT_CHANGED: t('Unsupported provider input'),
    SOURCE_ACCESS_CHANGED: t('Original source access changed'),
  }
  const qualificationReasonText = (reason: string) =>
    texts[reason as QualificationReason] ?? t('Excluded or blocked; review current qualification')
  return qualificationReasonText
}
