import type { LeaveBalance } from '#common/attendance/leave/functions.ts'
import { sayInSigns } from '#common/core/text/durations.ts'
import type { Language } from '#common/core/text/language.ts'

/** How much leave somebody has left, in few signs: "11d 4h", or "−1h 30m" for whoever has taken more. */
export function formatLeaveRemaining(
  balance: Pick<LeaveBalance, 'remaining_minutes'> | null | undefined,
  language: Language,
) {
  if (!balance || !Number.isFinite(balance.remaining_minutes)) return '-'
  const minutes = Math.trunc(balance.remaining_minutes)
  const between = { en: ' ', fa: '، ', tr: ', ' }[language]
  return (minutes < 0 ? '−' : '') + sayInSigns(Math.abs(minutes), language, { withDays: true, between })
}
