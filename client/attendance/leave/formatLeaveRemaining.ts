import type { LeaveBalance } from '#common/attendance/leave/functions.ts'
import type { Language } from '#common/core/text/language.ts'
import { formatNumber } from '#common/core/text/numbers.ts'

const units = [
  [1440, { en: 'd', fa: ' روز', tr: ' gün' }],
  [60, { en: 'h', fa: ' ساعت', tr: ' saat' }],
  [1, { en: 'm', fa: ' دقیقه', tr: ' dk' }],
] as const

/** How much leave somebody has left, in few signs: "11d 4h", or "−1h 30m" for whoever has taken more. */
export function formatLeaveRemaining(
  balance: Pick<LeaveBalance, 'remaining_minutes'> | null | undefined,
  language: Language,
) {
  if (!balance || !Number.isFinite(balance.remaining_minutes)) return '-'
  const minutes = Math.trunc(balance.remaining_minutes)
  let left = Math.abs(minutes)
  const parts = units.flatMap(([length, words]) => {
    const count = Math.floor(left / length)
    left -= count * length
    return count || (!minutes && length === 1) ? formatNumber(count, language) + words[language] : []
  })
  return (minutes < 0 ? '−' : '') + parts.join({ en: ' ', fa: '، ', tr: ', ' }[language])
}
