import type { Language } from '#common/core/text/language.ts'
import { formatNumber } from '#common/core/text/numbers.ts'

/** "2:05", in the person's digits. */
export function formatPlayTime(seconds: number, language: Language) {
  const whole = Number.isFinite(seconds) ? Math.max(0, Math.floor(seconds)) : 0
  const minutes = formatNumber(Math.floor(whole / 60), language, { useGrouping: false })
  return `${minutes}:${formatNumber(whole % 60, language, { minimumIntegerDigits: 2 })}`
}
