import type { Language } from '#common/core/text/language.ts'
import { toPersianDigits } from '#common/core/text/numbers.ts'
import { formatTaskDuration } from '#common/tasks/taskDuration.ts'

/** "1 hour 5 minutes", as people read it: in the digits of their language. */
export function sayDuration(minutes: number, language: Language) {
  const text = formatTaskDuration(Math.round(minutes), language)
  return language === 'fa' ? toPersianDigits(text) : text
}
