import type { Language } from '#common/core/text/language.ts'
import { toPersianDigits } from '#common/core/text/numbers.ts'

/** "00:05:09". After a hundred hours there are three digits. */
export function formatTimerClock(seconds: number, language: Language = 'en') {
  const parts = [Math.floor(seconds / 3600), Math.floor(seconds / 60) % 60, Math.floor(seconds) % 60]
  const clock = parts.map(part => String(part).padStart(2, '0')).join(':')
  return language === 'fa' ? toPersianDigits(clock) : clock
}
