import type { Language } from '#common/core/text/language.ts'
import { formatNumber } from '#common/core/text/numbers.ts'

const units = ['byte', 'kilobyte', 'megabyte', 'gigabyte']

/** "96 kB", in the person's language. */
export function formatFileSize(bytes: number, language: Language) {
  const step = Math.min(units.length - 1, Math.floor(Math.log10(Math.max(1, bytes)) / 3))
  const size = bytes / 1000 ** step
  return formatNumber(size, language, {
    style: 'unit',
    unit: units[step],
    unitDisplay: step && language !== 'fa' ? 'short' : 'long', // Persian has no short one of its own
    maximumFractionDigits: size < 10 && step > 1 ? 1 : 0,
  })
}
