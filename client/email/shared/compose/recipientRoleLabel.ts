import type { useText } from '#client/email/shared/compose/copy.ts'
import type { RecipientRole } from '#common/email/compose/content.ts'

/** What people call those to whom a mail goes in this way. */
export const recipientRoleLabel = (role: RecipientRole, t: ReturnType<typeof useText>) =>
  ({ TO: t('To'), CC: t('Cc'), BCC: t('Bcc') })[role]
