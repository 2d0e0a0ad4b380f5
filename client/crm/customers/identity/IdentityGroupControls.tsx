/*
 * Shows the profiles behind one customer and the history of their combinations and separations,
 * and opens the identity dialog for a new change. Two queries follow each other: the operations
 * that concern these profiles come first, and the customers named in them second. Each history
 * entry then picks its names from that second result. Changes to the group need the right to edit
 * every profile, while a row in the list needs it only for its own.
 */
import { useRecords } from '#client/core/data/useRecords.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/crm/customers/copy.ts'
import { ProfileRow } from '#client/crm/customers/identity/ProfileRow.tsx'
import { openIdentityChange } from '#client/crm/customers/shared/openIdentityChange.ts'
import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { RecordBlock } from '#client/crm/records/shared/RecordBlock.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { nameOfCustomer } from '#common/crm/customers/records.ts'

interface IdentityGroupControlsProps {
  /** All of one customer, the canonical one first. */
  profiles: RecordOf<'CrmCustomer'>[]
  /**
   * Asked for one profile at a time; the answers decide both the menus of the rows and, taken
   * together, the buttons of the group.
   */
  canEdit: (profile: RecordOf<'CrmCustomer'>) => boolean
}

/** The original profiles of a customer: which are combined, and how they are separated again. */
export function IdentityGroupControls({ profiles, canEdit }: IdentityGroupControlsProps) {
  const t = useText()
  const { language } = useLanguage()
  const { instant } = useCrmFormatters()
  const customer = profiles[0]!
  // One profile without the right is enough to hide combining and separating: of three profiles,
  // two editable ones give false.
  const canManage = profiles.every(canEdit)
  // The newest operations come first, twenty to begin with, and loadMore asks for older ones.
  const {
    records: operations,
    hasMore,
    isLoading,
    loadMore,
  } = useRecords('CrmIdentityOperation', {
    query: { customer_ids: profiles.map(({ id }) => id) },
    sort: '-created_date',
    limit: 20,
  })
  // Those who were separated again are among them.
  const named = [...new Set(operations.flatMap(each => each.customer_ids))]
  // The limit equals the number of ids, so no named customer is cut off. As more operations load,
  // the ids grow and this query changes with them; without any operation there is no query.
  const { records: known } = useRecords(
    'CrmCustomer',
    named.length ? { query: { id: named }, limit: named.length } : null,
  )
  // Tests against the group as it is now, not as it was at the time of an operation.
  const isTogether = (id: string) => profiles.some(each => each.id === id)
  // The waiting state holds only while there are no operations yet, so loading more does not
  // replace the history already shown. With a single profile the count is false and the list is
  // left out, since there is nothing to tell apart.
  return (
    <RecordBlock
      title={t('Original profiles')}
      isWaiting={isLoading && !operations.length}
      count={profiles.length > 1 && profiles.length}
      actions={
        canManage &&
        !customer.archived_at && (
          <Button size="sm" variant="ghost" onClick={() => openIdentityChange({ customer })}>
            {t('Combine duplicate customer')}
          </Button>
        )
      }
    >
      {profiles.length > 1 && (
        <ul>
          {profiles.map(profile => (
            <ProfileRow key={profile.id} profile={profile} canEdit={canEdit(profile)} />
          ))}
        </ul>
      )}
      {operations.length > 0 && (
        <details>
          <summary>{t('Combination and separation history')}</summary>
          <ul>
            {operations.map(operation => {
              const { id, action, created_date, evidence, separation_id, canonical_id, source_id } = operation
              // Puts the canonical customer first, then the profiles of the operation. An id that
              // is not among the known customers, for instance while they still load, is skipped
              // and leaves no blank entry.
              const concerned = [canonical_id, ...operation.profiles.map(each => each.id)].flatMap(
                profile => known.find(each => each.id === profile) ?? [],
              )
              // Only a combination that still holds can be separated. If B was combined into A and
              // both are in the group, this is true; once the operation has a separation_id or B
              // is no longer in the group, it is false.
              const canSeparate =
                action === 'MERGE' && !separation_id && isTogether(canonical_id) && isTogether(source_id)
              return (
                <li key={id} className="flex min-h-row items-center gap-md py-sm">
                  <div className="min-w-0 flex-1">
                    {action === 'MERGE' ? t('Combined') : t('Separated')} ·{' '}
                    <time dateTime={created_date}>{instant(created_date)}</time>
                    <ul>
                      {concerned.map(profile => (
                        <li key={profile.id} className="flex gap-sm">
                          <bdi className="truncate font-medium">{nameOfCustomer(profile, language)}</bdi>
                          <bdi className="truncate text-muted">{profile.contact_points?.[0]?.value}</bdi>
                        </li>
                      ))}
                    </ul>
                    <p dir="auto" className="whitespace-pre-line text-muted">
                      {evidence}
                    </p>
                  </div>
                  {canManage && canSeparate && (
                    <Button size="sm" variant="ghost" onClick={() => openIdentityChange({ customer, operation })}>
                      {t('Review separation')}
                    </Button>
                  )}
                </li>
              )
            })}
          </ul>
          {hasMore && (
            <Button size="sm" variant="ghost" busy={isLoading} onClick={loadMore}>
              {t('Load more')}
            </Button>
          )}
        </details>
      )}
    </RecordBlock>
  )
}
