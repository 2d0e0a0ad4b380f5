import type { Language } from '#common/core/text/language.ts'
import { formatNumber } from '#common/core/text/numbers.ts'

/** "2:05" or "1:02:05", in the person's digits. */
export function formatPlayTime(seconds: number, language: Language) {
  const whole = Number.isFinite(seconds) ? Math.max(0, Math.floor(seconds)) : 0
  const [hours, minutes] = [Math.floor(whole / 3600), Math.floor(whole / 60) % 60]
  const parts = hours ? [hours, minutes, whole % 60] : [minutes, whole % 60]
  return parts
    .map((part, at) => formatNumber(part, language, { useGrouping: false, minimumIntegerDigits: at ? 2 : 1 }))
    .join(':')
}
