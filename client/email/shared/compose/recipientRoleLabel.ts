import { textIn } from '#client/email/shared/compose/copy.ts'
import type { Language } from '#common/core/text/language.ts'
import type { RecipientRole } from '#common/email/compose/content.ts'

/** What people call those to whom a mail goes in this way. */
export function recipientRoleLabel(role: RecipientRole, language: Language) {
  const t = textIn(language)
  return { TO: t('To'), CC: t('Cc'), BCC: t('Bcc') }[role]
}
