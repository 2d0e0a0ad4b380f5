import { type DateValue, formatDate } from '#common/core/text/dates.ts'
import type { Language } from '#common/core/text/language.ts'

/** "Dec 25", or nothing where there is no date. */
export const formatCanvasDate = (value: DateValue | null | undefined, language: Language) =>
  formatDate(value, language, { month: 'short', day: 'numeric' })
