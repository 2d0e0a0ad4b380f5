/*
 * Lists replaced retention policies and released legal holds in a fold that starts closed. Both
 * lists are mounted only while it is open, which is what delays their reads. Each hands its
 * `useRecords` result to `Decisions`, which deals with waiting, errors, emptiness and further
 * pages, and draws one `Decision` row per record.
 */
import { type ReactNode, useState } from 'react'
import { useRecords } from '#client/core/data/useRecords.ts'
import { CrmTime } from '#client/crm/foundation/shared/CrmValue.tsx'
import { useText } from '#client/crm/lifecycle/copy.ts'
import { useCustomersOf } from '#client/crm/records/shared/useCustomersOf.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import { RowTable } from '#client/ui/table/RowTable.tsx'
import { joinFacts } from '#common/core/text/joinFacts.ts'

/** What was approved before: policies that others have replaced, and holds that somebody has released. Nothing is read until it is opened. */
export function EarlierDecisions() {
  const t = useText()
  const [isOpen, setIsOpen] = useState(false)
  // The element opens and closes by itself; `isOpen` merely follows its toggle event.
  return (
    <details onToggle={({ currentTarget }) => setIsOpen(currentTarget.open)}>
      <summary className="max-md:flex max-md:min-h-touch max-md:items-center">
        {t('Earlier policies and released holds')}
      </summary>
      {isOpen && (
        <>
          <EarlierPolicies />
          <ReleasedHolds />
        </>
      )}
    </details>
  )
}

/**
 * The highest revision is the current policy, so `slice(1)` drops it. With revisions 5, 4 and 3
 * loaded the rows are 4 and 3; with a single policy no row is left and the empty text shows. This
 * holds only as long as the sort stays by falling revision.
 */
function EarlierPolicies() {
  const t = useText()
  const policies = useRecords('CrmRetentionPolicy', { sort: '-revision', limit: 20 })
  return (
    <Decisions title={t('Earlier policies')} list={policies}>
      {policies.records.slice(1).map(({ id, revision, retentionDays, enabled, created_date, ...references }) => (
        <Decision
          key={id}
          name={t('{0} days after the latest change or archive', retentionDays)}
          facts={joinFacts([
            t('Version {0}', revision),
            references.approvalReference,
            references.protectedReference,
            references.backupReference,
            !enabled && t('Nobody can be erased'),
          ])}
          at={created_date}
        />
      ))}
    </Decisions>
  )
}

function ReleasedHolds() {
  const t = useText()
  // Sorted by the last update, the same time that each row shows.
  const holds = useRecords('CrmLegalHold', { query: { active: false }, sort: '-updated_date', limit: 20 })
  // A hold without a customer covers the entire workspace and is dropped before the lookup. A
  // customer that the lookup does not have shows as an ellipsis.
  const customers = useCustomersOf(holds.records.flatMap(({ customer_id }) => (customer_id ? { customer_id } : [])))
  return (
    <Decisions title={t('Released legal holds')} list={holds}>
      {holds.records.map(({ id, customer_id, approvalReference, updated_date }) => (
        <Decision
          key={id}
          name={customer_id ? (customers.get(customer_id)?.name ?? '…') : t('Entire workspace')}
          facts={approvalReference}
          at={updated_date}
        />
      ))}
    </Decisions>
  )
}

interface DecisionsProps {
  title: string
  /**
   * Only the state and paging part of a `useRecords` result, so that lists of policies and of
   * holds both fit.
   */
  list: Pick<ReturnType<typeof useRecords>, 'isLoading' | 'error' | 'reload' | 'hasMore' | 'loadMore'>
  /**
   * An array, because its length decides whether the empty text shows.
   */
  children: ReactNode[]
}

/**
 * Emptiness is judged by the rows and not by the records, since a list can hold the current policy
 * and still have no row. The waiting state takes the place of rows only when there are none; while
 * a further page loads, the button is busy instead.
 */
function Decisions({ title, list: { isLoading, error, reload, hasMore, loadMore }, children }: DecisionsProps) {
  const t = useText()
  return (
    <section className="pt-md" aria-label={title}>
      <h3 className="type-caption text-muted">{title}</h3>
      {!children.length &&
        (isLoading || error ? <UnreadRecords error={error} reload={reload} /> : <p>{t('Nothing here yet')}</p>)}
      <RowTable tracks="minmax(0, 3fr) minmax(0, 3fr) max-content">{children}</RowTable>
      {hasMore && (
        <Button variant="ghost" size="sm" busy={isLoading} onClick={loadMore}>
          {t('Next page')}
        </Button>
      )}
    </section>
  )
}

/**
 * Its three cells fill the three tracks that `Decisions` sets for the table. `bdi` keeps a name or
 * reference in another writing direction from disturbing the row.
 */
const Decision = ({ name, facts, at }: { name: string; facts: string; at: string }) => (
  <div className="row-table-row">
    <bdi className="row-table-title">{name}</bdi>
    <span>
      <bdi className="truncate">{facts}</bdi>
    </span>
    <CrmTime value={at} />
  </div>
)
