/*
 * Shows the holds that it is given, each with its scope, its approval reference and a button to
 * release it. The holds carry only customer ids, so the names are looked up separately. Pressing
 * the button releases nothing yet: it puts the hold in state, and the dialog asks for the
 * approval.
 */
import { useState } from 'react'
import { useText } from '#client/crm/lifecycle/copy.ts'
import { LegalHoldDialog } from '#client/crm/lifecycle/LegalHoldDialog.tsx'
import { useCustomersOf } from '#client/crm/records/shared/useCustomersOf.ts'
import { RiridaLock } from '#client/ui/icons/RiridaLock.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { SectionHeader } from '#client/ui/kit/SectionHeader.tsx'
import { RowTable } from '#client/ui/table/RowTable.tsx'
import type { RecordOf } from '#common/core/records.ts'

/** What keeps customers from being erased, for as long as nobody has released it. */
export function LegalHolds({ holds }: { holds: RecordOf<'CrmLegalHold'>[] }) {
  const t = useText()
  // The hold that somebody is about to release, not one that is released already. The whole record
  // is kept, since the dialog needs its id and its record_revision.
  const [released, setReleased] = useState<RecordOf<'CrmLegalHold'>>()
  // Holds on the entire workspace name no customer and are left out of the lookup.
  const customers = useCustomersOf(holds.flatMap(({ customer_id }) => (customer_id ? { customer_id } : [])))
  // Has to stay below the hooks, which must run in the same order at each render, with or without
  // holds.
  if (!holds.length) return null
  return (
    <section>
      <SectionHeader title={t('Legal holds')} />
      <RowTable tracks="minmax(0, 3fr) minmax(0, 2fr) max-content">
        {holds.map(hold => {
          const { id, customer_id, approvalReference } = hold
          // An ellipsis stands in while the customer is not in the lookup. It must not fall back
          // to the workspace label, which would claim a far wider hold. The button's label uses
          // the same name, so that the rows can be told apart by ear.
          const name = customer_id ? (customers.get(customer_id)?.name ?? '…') : t('Entire workspace')
          return (
            <div key={id} className="row-table-row">
              <div className="row-table-name">
                <RiridaLock size={16} />
                <bdi className="row-table-title">{name}</bdi>
              </div>
              <span>
                <bdi className="truncate">{approvalReference}</bdi>
              </span>
              <Button
                variant="ghost"
                size="sm"
                aria-label={t('Release the hold: {0}', name)}
                onClick={() => setReleased(hold)}
              >
                {t('Release')}
              </Button>
            </div>
          )
        })}
      </RowTable>
      {released && <LegalHoldDialog current={released} onClose={() => setReleased(undefined)} />}
    </section>
  )
}
