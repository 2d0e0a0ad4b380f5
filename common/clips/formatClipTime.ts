import type { Language } from '#common/core/text/language.ts'
import { toPersianDigits } from '#common/core/text/numbers.ts'

/** How long a clip is, as "01:05", or "01:02:05" from an hour on. */
export function formatClipTime(milliseconds: number, language: Language) {
  const seconds = Math.max(0, Math.floor(milliseconds / 1000)) || 0
  const hours = Math.floor(seconds / 3600)
  const parts = [...(hours ? [hours] : []), Math.floor(seconds / 60) % 60, seconds % 60]
  const text = parts.map(part => String(part).padStart(2, '0')).join(':')
  return language === 'fa' ? toPersianDigits(text) : text
}
