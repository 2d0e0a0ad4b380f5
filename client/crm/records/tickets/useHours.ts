/*
 * Turns seconds into translated hours.
 */
import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { useText } from '#client/crm/records/tickets/copy.ts'

/** "1.5 hours", from seconds. */
export function useHours() {
  const t = useText()
  const { decimal } = useCrmFormatters()
  return (seconds: number) => {
    // Rounds to hundredths: 5400 / 36 = 150, / 100 gives 1.5. Even 3590 gives 1, hence "1 hour".
    const hours = Math.round(seconds / 36) / 100
    return hours === 1 ? t('1 hour') : t('{0} hours', decimal(String(hours)))
  }
}
