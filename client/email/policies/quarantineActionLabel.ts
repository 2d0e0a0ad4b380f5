import { textIn } from '#client/email/policies/copy.ts'
import type { Language } from '#common/core/text/language.ts'
import type { QuarantineAction } from '#common/email/policies/records.ts'

const labels = {
  QUARANTINE_DISCARD: 'Discard quarantined message',
  QUARANTINE_RELEASE: 'Release to this mailbox',
  QUARANTINE_SPAM: 'Teach as spam',
  QUARANTINE_HAM: 'Teach as wanted mail',
} as const satisfies Record<QuarantineAction, string>

export const quarantineActionLabel = (action: QuarantineAction, language: Language) => textIn(language)(labels[action])
