import { Link } from 'react-router'
import { useRecords } from '#client/core/data/useRecords.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { AccountingAmount } from '#client/crm/accounting/AccountingAmount.tsx'
import { nameOfResource } from '#client/crm/accounting/AccountingResourceFacts.tsx'
import { useAccountingWords } from '#client/crm/accounting/useAccountingWords.ts'
import type { RecordOf } from '#common/core/records.ts'

type Resource = RecordOf<'CrmAccountingResource'>

/** What was credited of these invoices. */
export function useCreditNotes(invoices: readonly Pick<Resource, 'id' | 'resourceType'>[]) {
  const invoice_id = invoices.flatMap(({ id, resourceType }) => (resourceType === 'INVOICE' ? id : []))
  const { records } = useRecords(
    'CrmAccountingResource',
    invoice_id.length ? { query: { invoice_id, resourceType: 'CREDIT_NOTE' }, sort: 'issuedOn', limit: 100 } : null,
    { isWhole: true },
  )
  return records.filter(({ state }) => state !== 'DRAFT' && state !== 'CANCELLED')
}

/** Those of one invoice: they are neither paid nor outstanding, and without them its amounts don't add up. */
export function CreditNotes({ notes, invoice_id }: { notes: readonly Resource[]; invoice_id: string }) {
  const { types } = useAccountingWords()
  return notes
    .filter(note => note.invoice_id === invoice_id)
    .map(note => (
      <p key={note.id}>
        {types.CREDIT_NOTE} ·{' '}
        <Link to={createPageUrl('CRM', { section: 'accounting', record: note.id })}>
          <bdi>{nameOfResource(note)}</bdi>
        </Link>{' '}
        · <AccountingAmount amount={note.total} currency={note.currency} amountUnit={note.amountUnit} />
      </p>
    ))
}
