import { useLanguage } from '#client/core/text/useLanguage.ts'
import { formatNumber } from '#common/core/text/numbers.ts'

/** Writes numbers as the page does: in its language, and in the digits that somebody has chosen for it. */
export function useNumber() {
  const { language, digits } = useLanguage()
  return (value: number) => formatNumber(value, language, digits && { numberingSystem: digits })
}
