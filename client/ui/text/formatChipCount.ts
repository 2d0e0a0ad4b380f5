import { getUiLanguage } from '#client/core/text/uiCopy.ts'

export const NUMBER_CHIP_MAX = 99

interface ChipCountOptions {
  max?: number
  hideZero?: boolean
  language?: string
}

/** "99+" for more than 99, and nothing for what is no count. */
export function formatChipCount(
  value: string | number | null | undefined,
  { max = NUMBER_CHIP_MAX, hideZero = false, language = getUiLanguage() }: ChipCountOptions = {},
) {
  const count = value === '' || value === null ? NaN : Number(value)
  if (!Number.isFinite(count) || count < 0 || (hideZero && count === 0)) return ''
  return Math.min(count, max).toLocaleString(language) + (count > max ? '+' : '')
}
