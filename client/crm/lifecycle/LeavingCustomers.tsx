/*
 * Lists the archived customers and tells for each whether they may be erased yet, under a legal
 * hold, by the retention policy, or not at all. The typed text settles first, becomes a search,
 * and the records found fill the rows. Each row's state is worked out here from three sources: the
 * holds, the policy and the current minute. Clicking a name keeps that customer in state, which
 * opens the review dialog with the policy revision this list was drawn from.
 */
import { useState } from 'react'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useMinute } from '#client/core/text/clock.ts'
import { CrmTime } from '#client/crm/foundation/shared/CrmValue.tsx'
import { useText } from '#client/crm/lifecycle/copy.ts'
import { searchLeaving } from '#client/crm/lifecycle/data.ts'
import { ErasureReviewDialog } from '#client/crm/lifecycle/ErasureReviewDialog.tsx'
import { useCustomersOf } from '#client/crm/records/shared/useCustomersOf.ts'
import { useSettled } from '#client/ui/command/useSettled.ts'
import { RiridaLock } from '#client/ui/icons/RiridaLock.ts'
import { RiridaSearchInput } from '#client/ui/kit/RiridaSearchInput.tsx'
import { SectionHeader } from '#client/ui/kit/SectionHeader.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import { LongList } from '#client/ui/table/LongList.tsx'
import { RowTable } from '#client/ui/table/RowTable.tsx'
import { usePhoneLayout } from '#client/ui/viewport/usePhoneLayout.ts'
import type { RecordOf } from '#common/core/records.ts'
import { canonicalIdOf } from '#common/crm/customers/records.ts'

/**
 * The comparison below counts in minutes, so days of retention are turned into minutes: 30 days
 * are 43,200.
 */
const DAY_MINUTES = 24 * 60
/** Nobody has to search among so many. */
const FEW = 10

/**
 * Without a policy nobody is due, so a row reads as held or as not yet, and the review dialog gets
 * revision 0.
 */
interface LeavingCustomersProps {
  policy?: RecordOf<'CrmRetentionPolicy'>
  holds: RecordOf<'CrmLegalHold'>[]
}

/** Archived customers, who can be erased when their time has come. The server looks at each before that. */
export function LeavingCustomers({ policy, holds }: LeavingCustomersProps) {
  const t = useText()
  // Read once for the whole list, so all rows are judged against the same minute.
  const minute = useMinute()
  const isPhone = usePhoneLayout()
  // Follows the keyboard at once, while the search waits for the settled text. It also keeps the
  // search box in place: a search that leaves 3 of 40 customers would otherwise take away the very
  // field it was typed in.
  const [typed, setTyped] = useState('')
  // The record as it was when its name was clicked. Undefined means that no dialog is open.
  const [chosen, setChosen] = useState<RecordOf<'CrmCustomer'>>()
  // An empty or blank field becomes undefined, so searchLeaving gets no text and all archived
  // customers are listed.
  const text = useSettled(typed.trim(), 250) || undefined
  // The search asks for customers without a canonical_id, so each row stands for a whole customer
  // and not for one of several profiles. More rows are asked for only near the end of the list and
  // while hasMore is set.
  const { records, isLoading, error, reload, hasMore, loadMore } = useRecords('CrmCustomer', searchLeaving(text))
  // A hold protects the whole customer, whichever of their profiles it names.
  const held = useCustomersOf(holds.flatMap(({ customer_id }) => (customer_id ? { customer_id } : [])))
  // Holds may name a profile that belongs to another one, but the rows carry canonical ids. Both
  // sides have to be canonical, or a hold on a second profile would not show at its customer.
  const heldIds = new Set([...held.values()].map(canonicalIdOf))
  // A hold without a customer_id covers the whole workspace: a single one of these makes this true
  // for every id.
  const isHeld = (id: string) => heldIds.has(id) || holds.some(({ customer_id }) => !customer_id)

  // Gives the last words of the decision to a hold first, then to the policy. The result is only
  // what the row shows.
  function stateOf({ id, archived_at }: RecordOf<'CrmCustomer'>) {
    // Checked before the policy, because a hold counts even when the retention time is long over.
    if (isHeld(id))
      return (
        <>
          <RiridaLock size={16} />
          {t('Legal hold')}
        </>
      )
    // Milliseconds are cut down to whole minutes, the unit that minute is compared in. A date that
    // cannot be parsed gives NaN, which makes the comparison below false, so the row reads as not
    // yet.
    const archived = Math.floor(Date.parse(archived_at!) / 60_000)
    // With 30 days and a customer archived in minute 1,000, the time has come from minute 44,200
    // on, that minute included.
    const isDue = !!policy && archived + policy.retentionDays * DAY_MINUTES <= minute
    // A policy that is switched off leaves even a customer whose time is over at not yet.
    return policy?.enabled && isDue ? t('Eligible') : t('Not yet')
  }
  // Rows come first, so an error while loading more does not replace those already there. Only
  // without rows does loading or an error show, and after that the reason for the empty list: the
  // settled text decides whether nobody fits or nobody is archived.
  return (
    <section className="grid gap-md">
      <SectionHeader title={t('Archived customers')} />
      {(records.length > FEW || !!typed) && (
        <RiridaSearchInput
          aria-label={t('Search customers')}
          placeholder={t('Search customers')}
          value={typed}
          onChange={event => setTyped(event.target.value)}
        />
      )}
      {records.length > 0 ? (
        <RowTable tracks={isPhone ? 'minmax(0, 1fr) max-content' : 'minmax(0, 3fr) minmax(0, 2fr) minmax(0, 1fr)'}>
          <LongList as="ul" rows={records} rowHeight="var(--table-row-h)" onNearEnd={hasMore ? loadMore : undefined}>
            {customer => (
              <li key={customer.id} className="row-table-row">
                <div className="row-table-name">
                  <button
                    type="button"
                    dir="auto"
                    className="row-table-title ltr:text-left rtl:text-right"
                    onClick={() => setChosen(customer)}
                  >
                    {customer.name}
                  </button>
                </div>
                <span>{stateOf(customer)}</span>
                {!isPhone && (
                  <span>
                    <CrmTime value={customer.archived_at} />
                  </span>
                )}
              </li>
            )}
          </LongList>
        </RowTable>
      ) : isLoading || error ? (
        <UnreadRecords error={error} reload={reload} />
      ) : (
        <p className="text-muted">
          {text ? t('No customer fits.') : t('Nobody is archived. Only archived customers can be erased.')}
        </p>
      )}
      {chosen && (
        <ErasureReviewDialog
          customer={chosen}
          policyRevision={policy?.revision ?? 0}
          onClose={() => setChosen(undefined)}
        />
      )}
    </section>
  )
}
