import { findUnwilling, listRecipients } from '#server/crm/messaging/mail/listRecipients.ts'
import { offerRecordRecipients } from '#server/email/shared/recordRecipients.ts'

offerRecordRecipients(listRecipients, findUnwilling)
