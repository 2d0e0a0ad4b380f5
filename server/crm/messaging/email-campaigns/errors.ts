import '#server/crm/messaging/email-campaigns/copy.ts'
import { refusal } from '#server/core/errors.ts'

export const mailboxGone = refusal(
  409,
  'CAMPAIGN_MAILBOX_GONE',
  'The mailbox of this campaign is gone, or you do not use it. Choose another one.',
)
export const wrongVariants = refusal(
  409,
  'CAMPAIGN_WRONG_VARIANTS',
  'Choose two different versions, both for the purpose of this campaign.',
)
export const onlyByEmail = refusal(409, 'CAMPAIGN_ONLY_BY_EMAIL', 'Only campaigns by email have this.')
