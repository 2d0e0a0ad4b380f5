import { useRecords } from '#client/core/data/useRecords.ts'
import { useProfileIds } from '#client/crm/customers/shared/useProfileIds.ts'
import { useText } from '#client/crm/knowledge/copy.ts'
import { InviteFirst } from '#client/crm/portal/shared/InviteFirst.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'

interface JoinedAccountFieldProps {
  customer_id: string
  /** The id of a `PortalPrincipal`, or an empty text. */
  value: string
  onChange: (id: string) => void
}

/** Who of a customer reads something on their own page. */
export function JoinedAccountField({ customer_id, value, onChange }: JoinedAccountFieldProps) {
  const t = useText()
  const query = { customer_id: useProfileIds(customer_id), revoked_at: null }
  const { records, isLoading, error, reload } = useRecords('PortalPrincipal', { query, sort: 'label', limit: 200 })
  if (!records.length && error) return <ErrorNotice error={error} onRetry={reload} />
  if (!records.length) return isLoading ? null : <InviteFirst customer_id={customer_id} />
  return (
    <ChoiceField
      label={t('Joined customer account')}
      placeholder={t('Choose account')}
      value={value}
      onChange={onChange}
      options={records.map(({ id, label, email }) => [id, email ? `${label} · ${email}` : label] as const)}
    />
  )
}
