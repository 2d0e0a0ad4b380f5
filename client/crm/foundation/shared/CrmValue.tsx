import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'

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

interface CrmValueProps {
  value: string | null | undefined
  /** "date": the day that is stored, also of a moment. */
  kind?: 'decimal' | 'date' | 'instant'
}

export function CrmValue({ value, kind = 'decimal' }: CrmValueProps) {
  const format = useCrmFormatters()
  if (kind === 'instant') return format.instant(value)
  return kind === 'date' ? format.dateOnly(value?.slice(0, 10)) : format.decimal(value)
}

/** An amount with its currency. Both keep their order in Persian too. */
export function CrmAmount({ amount, currency }: { amount: string | null | undefined; currency?: string }) {
  const { money } = useCrmFormatters()
  return <bdi dir="ltr">{money(amount, currency)}</bdi>
}
