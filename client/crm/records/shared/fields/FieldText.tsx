import { useCustomerName } from '#client/crm/records/shared/customerNames.ts'
import { useFieldWords } from '#client/crm/records/shared/fields/useFieldWords.ts'
import type { CrmField } from '#common/crm/records/fields.ts'

interface FieldTextProps {
  field: CrmField
  value: unknown
  /** Of an amount. */
  currency?: string
}

/** What a field of a customer or a record holds, as people read it. Of nothing it shows nothing. */
export function FieldText({ field, value, currency }: FieldTextProps) {
  const { textOf } = useFieldWords()
  if (field.type === 'customer') return typeof value === 'string' ? <CustomerName id={value} /> : null
  const text = textOf(field, value, currency)
  if (!text) return null
  if (field.type === 'day' || field.type === 'instant') return <time dateTime={String(value)}>{text}</time>
  return <bdi dir={field.type === 'money' || field.type === 'number' ? 'ltr' : undefined}>{text}</bdi>
}

const CustomerName = ({ id }: { id: string }) => <bdi>{useCustomerName(id)}</bdi>
