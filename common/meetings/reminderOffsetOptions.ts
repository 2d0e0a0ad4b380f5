import type { Language } from '#common/core/text/language.ts'
import { textIn } from '#common/meetings/copy.ts'

/** How many minutes before a meeting people can be reminded of it. */
const REMINDER_OFFSETS = [5, 10, 15, 30, 60, 1440] as const

export function reminderOffsetOptions(language: Language) {
  const t = textIn(language)
  const labels: Partial<Record<number, string>> = { 60: t('1 hour before'), 1440: t('1 day before') }
  return REMINDER_OFFSETS.map(value => ({ value, label: labels[value] ?? t('{0} minutes before', value) }))
}
