import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/crm/messaging/campaigns/copy.ts'
import { pickLanguageText } from '#common/core/text/language.ts'
import type {
  CampaignChannel,
  ControlState,
  PauseReason,
  QualificationReason,
} from '#common/crm/messaging/campaigns/records.ts'
import { messageLabels } from '#common/crm/messaging/conversations/channels.ts'
import type { MessageState } from '#common/crm/messaging/conversations/records.ts'

/** What people call the states of a campaign by text message or by email, and why somebody gets nothing. */
export function useCampaignWords(channel: CampaignChannel) {
  const t = useText()
  const { language } = useLanguage()
  const byEmail: Partial<Record<MessageState, string>> = {
    QUEUED: t('Queued'),
    SUBMITTING: t('Submitting'),
    ACCEPTED: t('SMTP accepted'),
    REJECTED: t('Rejected'),
    UNKNOWN: t('Submission uncertain'),
    CANCELLED: t('Cancelled'),
    NOT_SUBMITTED: t('Not submitted'),
  }
  const reasons: Record<QualificationReason, string> = {
    OPERATOR_EXCLUDED: t('Excluded by your review'),
    CONTACT_REQUIRED: t('Choose an exact contact'),
    MULTIPLE_CONTACTS: t('Multiple phones; choose one exact contact'),
    CONTACT_AMBIGUOUS: t('Multiple phones; choose one exact contact'),
    RELATIONSHIP_REQUIRED: t('Choose this person through the original company relationship'),
    CONSENT_REQUIRED: t('Exact-purpose consent required'),
    DESTINATION_OPTED_OUT: t('Opted out'),
    DESTINATION_CONFLICT: t('Destination conflict; review native customer identity'),
    CONTACT_CHANGED: t('The selected contact changed'),
    RELATIONSHIP_CHANGED: t('The original relationship changed'),
    PROVIDER_INPUT_CHANGED: t('Unsupported provider input'),
    SOURCE_ACCESS_CHANGED: t('Original source access changed'),
  }
  const reasonsByEmail: Partial<typeof reasons> = {
    CONTACT_REQUIRED: t('Add a current email contact to this customer.'),
    MULTIPLE_CONTACTS: t('Choose one exact email contact.'),
    CONTACT_AMBIGUOUS: t('Choose one exact email contact.'),
    RELATIONSHIP_REQUIRED: t('Choose a person with a current company relationship.'),
    DESTINATION_CONFLICT: t('This email is shared by multiple customers. Keep only the intended customer.'),
    PROVIDER_INPUT_CHANGED: t('Review the current contact, relationship and email consent.'),
  }
  const controls: Record<ControlState, string> = {
    REVIEW: t('In review'),
    ACTIVE: t('Active'),
    PAUSED: t('Paused'),
    CANCELLED: t('Cancelled'),
    ENDED: t('Ended'),
  }
  const pauses: Record<PauseReason, string> = {
    PERSON: t('Somebody has paused it.'),
    CEILING: t('As much has left as you allow.'),
    CONNECTION: t('The account does not let us in, or refuses to send this.'),
    CONNECTION_CHANGED: t('The account does not send from there any more, or does not receive answers.'),
    RIGHTS: t('Whoever has launched it may not send campaigns any more.'),
    STOOD_STILL: t('Nothing could leave for an hour. Look whether it is still the time for it.'),
    UNREACHED: t('The provider could not be reached for a day.'),
  }
  return {
    stateLabel: (state: MessageState) =>
      (channel === 'EMAIL' && byEmail[state]) || pickLanguageText(language, ...messageLabels[state]),
    reasonText: (reason: QualificationReason) => (channel === 'EMAIL' && reasonsByEmail[reason]) || reasons[reason],
    controlLabel: (state: ControlState) => controls[state],
    pauseText: (reason: PauseReason) => pauses[reason],
  }
}
