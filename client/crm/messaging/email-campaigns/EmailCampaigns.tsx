import type { CampaignView } from '#client/crm/messaging/campaigns/CampaignView.ts'
import { CrmCampaigns } from '#client/crm/messaging/campaigns/CrmCampaigns.tsx'
import { CampaignGrowth } from '#client/crm/messaging/email-campaigns/CampaignGrowth.tsx'
import { useText } from '#client/crm/messaging/email-campaigns/copy.ts'
import { EmailLetter } from '#client/crm/messaging/email-campaigns/EmailLetter.tsx'
import { EmailRunNotes } from '#client/crm/messaging/email-campaigns/EmailRunNotes.tsx'
import { EmailSourceFields } from '#client/crm/messaging/email-campaigns/EmailSourceFields.tsx'
import type { QualificationReason } from '#common/crm/messaging/campaigns/records.ts'
import type { MessageState } from '#common/crm/messaging/conversations/records.ts'

const view: CampaignView = {
  channel: 'EMAIL',
  section: 'email-campaigns',
  useWords() {
    const t = useText()
    const states: Partial<Record<MessageState, string>> = {
      QUEUED: t('Queued'),
      SUBMITTING: t('Submitting'),
      ACCEPTED: t('SMTP accepted'),
      UNDELIVERABLE: t('Not delivered'),
      REJECTED: t('Rejected'),
      NOT_SUBMITTED: t('Not submitted'),
      UNKNOWN: t('Submission uncertain'),
      CANCELLED: t('Cancelled'),
    }
    const several = t('Choose one exact email contact.')
    const reasons: Partial<Record<QualificationReason, string>> = {
      OPERATOR_EXCLUDED: t('This customer was explicitly excluded.'),
      CONTACT_REQUIRED: t('Add a current email contact to this customer.'),
      MULTIPLE_CONTACTS: several,
      CONTACT_AMBIGUOUS: several,
      RELATIONSHIP_REQUIRED: t('Choose a person with a current company relationship.'),
      CONSENT_REQUIRED: t('There is no consent to emails of this purpose.'),
      DESTINATION_CONFLICT: t('This email is shared by multiple customers. Keep only the intended customer.'),
      DESTINATION_OPTED_OUT: t('This address opted out of this email purpose.'),
      CONTACT_CHANGED: t('Review the current original contact.'),
      CUSTOMER_ARCHIVED: t('The customer was archived.'),
    }
    return {
      title: t('Email campaigns'),
      description: t(
        'Review a canonical audience, exact messages and consent before sending through an authorized mailbox.',
      ),
      reasonOf: reason => reasons[reason] ?? t('Review the current contact, relationship and email consent.'),
      stateOf: state => states[state] ?? state,
      sent: t('SMTP accepted'),
    }
  },
  SourceFields: EmailSourceFields,
  isReady: ({ template_version_id, connection_id }) => !!template_version_id && !!connection_id,
  Letter: EmailLetter,
  RunNotes: EmailRunNotes,
  extra: {
    useTitle: () => useText()('Brand and A/B experiment'),
    Content: CampaignGrowth,
  },
}

/** Campaigns by email, from the mailboxes that people may use. */
const EmailCampaigns = () => <CrmCampaigns view={view} />
export default EmailCampaigns
