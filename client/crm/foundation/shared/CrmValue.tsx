import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { currencyName } from '#common/core/currencies.ts'

interface CrmTimeProps {
  /** A moment, or with `dateOnly` a plain day. */
  value: string | null | undefined
  dateOnly?: boolean
}

/** When something happens, also for machines. */
export function CrmTime({ value, dateOnly = false }: CrmTimeProps) {
  const format = useCrmFormatters()
  return <time dateTime={value ?? undefined}>{dateOnly ? format.dateOnly(value) : format.instant(value)}</time>
}

/** An amount with its currency. Both keep their order in Persian too. */
export function CrmAmount({ amount, currency }: { amount: string | null | undefined; currency?: string }) {
  const { language } = useLanguage()
  const { money } = useCrmFormatters()
  return <bdi dir="ltr">{money(amount, currency && currencyName(currency, language))}</bdi>
}
