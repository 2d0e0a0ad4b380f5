/*
 * Lists the customers that share a contact key with the profiles of the shown customer, and below
 * them the reasons stored on those profiles. The keys of all profiles are gathered for one query,
 * the customer's own records are taken out of the result, and the rest are linked and may be
 * offered for combining. Nothing is rendered when no other customer is left, not even the reasons.
 */
import { Link } from 'react-router'
import { useRecords } from '#client/core/data/useRecords.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useText } from '#client/crm/customers/copy.ts'
import type { CustomerSectionProps } from '#client/crm/customers/shared/CustomerSection.ts'
import { openIdentityChange } from '#client/crm/customers/shared/openIdentityChange.ts'
import { RecordBlock } from '#client/crm/records/shared/RecordBlock.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { canonicalIdOf, sectionOfCustomer } from '#common/crm/customers/records.ts'

interface SameContactsProps extends Pick<CustomerSectionProps, 'profiles'> {
  /**
   * Not enough by itself: the button also needs the same kind on both sides and neither of them
   * archived.
   */
  canCombine: boolean
}

/** Who else has a number or an address of this customer, and why somebody has kept both. */
export function SameContacts({ profiles, canCombine }: SameContactsProps) {
  const t = useText()
  // The first profile stands for the whole customer, here and in openIdentityChange, so the list
  // must not be empty.
  const customer = profiles[0]!
  // Profiles can repeat a key: [k1, k2] and [k1] become [k1, k2].
  const contact_keys = [...new Set(profiles.flatMap(({ contact_keys = [] }) => contact_keys))]
  const reasons = profiles.flatMap(({ duplicate_review }) => duplicate_review?.reason ?? [])
  // Without keys, null goes in instead of a query with an empty key list. The limit counts before
  // the filter below: if 3 of 20 records are the customer's own, 17 remain.
  const { records } = useRecords(
    'CrmCustomer',
    contact_keys.length ? { query: { contact_keys }, sort: 'name', limit: 20 } : null,
  )
  // Compares the canonical id, so a record that resolves to this customer is left out even when
  // its own id differs.
  const others = records.filter(each => canonicalIdOf(each) !== customer.id)
  if (!others.length) return null
  return (
    <RecordBlock title={t('Same phone number or email address')} count={others.length}>
      <ul>
        {others.map(({ id, kind, name, archived_at }) => (
          <li key={id} className="flex items-center gap-md">
            <Link to={createPageUrl('CRM', { section: sectionOfCustomer(kind), customer: id })}>
              <bdi>{name}</bdi>
            </Link>
            {canCombine && kind === customer.kind && !archived_at && !customer.archived_at && (
              <Button
                size="sm"
                variant="link"
                aria-label={`${t('Combine duplicate customer')}: ${name}`}
                onClick={() => openIdentityChange({ customer, source_id: id })}
              >
                {t('Combine duplicate customer')}
              </Button>
            )}
          </li>
        ))}
      </ul>
      {reasons.map(reason => (
        <p key={reason} className="text-muted">
          <bdi>{reason}</bdi>
        </p>
      ))}
    </RecordBlock>
  )
}
