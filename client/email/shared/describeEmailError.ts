import { pickLanguageText } from '#common/core/text/language.ts'
import type { Language } from '#common/core/text/language.ts'
import { EMAIL_ERRORS, type EmailErrorCode } from '#common/email/errorCodes.ts'

/** What people read of something that has gone wrong with a mailbox while nobody waited for it. */
export function describeEmailError(code: EmailErrorCode, language: Language) {
  const [english, persian, turkish] = EMAIL_ERRORS[code]
  return pickLanguageText(language, english, persian, turkish)
}
