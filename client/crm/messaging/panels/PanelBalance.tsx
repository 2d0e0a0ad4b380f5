import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { useText } from '#client/crm/messaging/panels/copy.ts'

/** What is left on an account: money, or so many text messages. */
export function PanelBalance({ balance: { amount, unit } }: { balance: { amount: string; unit: string } }) {
  const t = useText()
  const { money } = useCrmFormatters()
  return <bdi>{money(amount, unit === 'SMS' ? t('SMS') : unit)}</bdi>
}
