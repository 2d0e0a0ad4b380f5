import type { Language } from '#common/core/text/language.ts'
import { formatNumber } from '#common/core/text/numbers.ts'

/** "1 member", "12 members". */
export function formatMemberCount(count: number, language: Language = 'en') {
  const words = { fa: 'عضو', tr: 'üye', en: count === 1 ? 'member' : 'members' }
  return `${formatNumber(count, language)} ${words[language]}`
}
