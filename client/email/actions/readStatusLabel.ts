import { textIn } from '#client/email/actions/copy.ts'
import type { Language } from '#common/core/text/language.ts'

/** What the mail server said last of a copy. Nobody knows what another program has done since. */
export function readStatusLabel(location: { seen?: boolean } | undefined, language: Language) {
  const t = textIn(language)
  if (location?.seen === undefined) return t('Read status unknown')
  return location.seen ? t('Observed as read') : t('Observed as unread')
}
