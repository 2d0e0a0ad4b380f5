/*
 * Finds the accounting record whose number equals a shop's payment reference and links to it.
 * References are gathered into one list request instead of one for each link. Until a match is
 * there, or if none exists, nothing shows.
 */
import { Link } from 'react-router'
import { createBatches } from '#client/core/data/createBatches.ts'
import { recordStore } from '#client/core/data/records.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useText } from '#client/crm/market/copy.ts'
import type { RecordOf } from '#common/core/records.ts'

type Payment = RecordOf<'CrmAccountingResource'>

const usePayment = createBatches((references, workspace) => {
  // Asks for payments only, up to 500 records for all gathered numbers together.
  const search = { query: { resourceType: 'PAYMENT' as const, number: [...references] }, limit: 500 }
  const list = recordStore.open('CrmAccountingResource', search, workspace)
  // Reads the state of the list at each call, so a reference without a match now can find one when
  // the records arrive.
  const find = (reference: string) => (list.getState().records as Payment[]).find(({ number }) => number === reference)
  return { subscribe: list.subscribe, find }
})

/** Leads to what accounting knows of the payment that a shop names, for those who may read that. */
export function AccountingReference({ reference }: { reference: string }) {
  const t = useText()
  const payment = usePayment(reference)
  return (
    payment && (
      <Link to={createPageUrl('CRM', { section: 'accounting', record: payment.id })} className="text-primary underline">
        {t('Open original Accounting references')}
      </Link>
    )
  )
}
