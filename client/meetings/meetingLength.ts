import type { Language } from '#common/core/text/language.ts'
import { formatNumber } from '#common/core/text/numbers.ts'

/** "45 min" or "1.5 hr". */
export const meetingLength = (minutes: number, language: Language) =>
  minutes < 60 || minutes % 30
    ? formatNumber(minutes, language, { style: 'unit', unit: 'minute' })
    : formatNumber(minutes / 60, language, { style: 'unit', unit: 'hour' })
