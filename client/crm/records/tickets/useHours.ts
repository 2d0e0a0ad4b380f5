import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { useText } from '#client/crm/records/tickets/copy.ts'

/** "1.5 hours", from seconds. */
export function useHours() {
  const t = useText()
  const { decimal } = useCrmFormatters()
  return (seconds: number) => t('{0} hours', decimal(String(Math.round(seconds / 36) / 100)))
}
