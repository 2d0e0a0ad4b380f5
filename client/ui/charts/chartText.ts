import type { Language } from '#common/core/text/language.ts'
import { formatNumber } from '#common/core/text/numbers.ts'

/** How charts write a number of this language; `percentage` takes 42.5 for 42.5 %. */
export const chartValueFormatter =
  (language: Language, percentage = false) =>
  (value: number | null | undefined) => {
    if (value === null || value === undefined) return '—'
    if (percentage) return formatNumber(value / 100, language, { style: 'percent', maximumFractionDigits: 1 })
    return formatNumber(value, language, { maximumFractionDigits: 2 })
  }

const LETTER_WIDTH = 7.5

export function truncateChartLabel(label: string, width: number) {
  const letters = Array.from(label)
  const limit = Math.max(3, Math.floor(width / LETTER_WIDTH))
  return letters.length > limit ? `${letters.slice(0, limit - 1).join('')}…` : label
}
