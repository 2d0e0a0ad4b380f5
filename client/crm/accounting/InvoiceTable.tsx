import '#client/crm/accounting/accounting.css'
import type { ReactNode } from 'react'
import { Link } from 'react-router'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { AccountingAmount } from '#client/crm/accounting/AccountingAmount.tsx'
import { nameOfResource } from '#client/crm/accounting/AccountingResourceFacts.tsx'
import { AccountingStatus } from '#client/crm/accounting/AccountingStatus.tsx'
import { useText } from '#client/crm/accounting/copy.ts'
import { CreditNotes, useCreditNotes } from '#client/crm/accounting/CreditNotes.tsx'
import { OverInvoicedWords, useOverInvoiced } from '#client/crm/accounting/shared/OverInvoiced.tsx'
import { useAccountingWords } from '#client/crm/accounting/useAccountingWords.ts'
import { CrmTime } from '#client/crm/foundation/shared/CrmValue.tsx'
import { InvoicePayment } from '#client/crm/payments/shared/InvoicePayment.tsx'
import { useInvoiceOrders } from '#client/crm/payments/shared/useInvoiceOrders.ts'
import type { RecordOf } from '#common/core/records.ts'
import { moneyOf } from '#common/crm/accounting/records.ts'

interface InvoiceTableProps {
  invoices: readonly RecordOf<'CrmAccountingResource'>[]
  /** What is said and can be done with one, below it. */
  beside?: (invoice: RecordOf<'CrmAccountingResource'>) => ReactNode
}

/** Invoices and payments with their amounts. Source and time stand under each, so that nobody takes them for a live balance. */
export function InvoiceTable({ invoices, beside }: InvoiceTableProps) {
  const t = useText()
  const { originOf, types } = useAccountingWords()
  const orders = useInvoiceOrders(invoices.flatMap(({ id, resourceType }) => (resourceType === 'INVOICE' ? id : [])))
  const over = useOverInvoiced({ resourceId: invoices.map(({ id }) => id) })
  const notes = useCreditNotes(invoices)
  return (
    <table className="accounting-invoices">
      <thead>
        <tr>
          <th scope="col">{t('Invoice')}</th>
          <th scope="col">{t('Total')}</th>
          <th scope="col">{t('Paid')}</th>
          <th scope="col">{t('Outstanding')}</th>
        </tr>
      </thead>
      <tbody>
        {invoices.map(invoice => {
          const { id, resourceType, total, outstanding, currency, amountUnit, dueOn, asOf, origin } = invoice
          const unit = { currency, amountUnit }
          return (
            <tr key={id}>
              <th scope="row">
                <Link to={createPageUrl('CRM', { section: 'accounting', record: id })}>
                  <bdi>{nameOfResource(invoice)}</bdi>
                </Link>{' '}
                <AccountingStatus resource={invoice} />
                <p>
                  {resourceType !== 'INVOICE' && `${types[resourceType]} · `}
                  {dueOn && (
                    <>
                      {t('Due on')} <CrmTime dateOnly value={dueOn} /> ·{' '}
                    </>
                  )}
                  {t('Source as of')} <CrmTime value={asOf} /> · {originOf(origin)}
                </p>
                <CreditNotes notes={notes} invoice_id={id} />
                {over.map(
                  each =>
                    each.invoices.includes(id) && (
                      <p key={each.invoices.join()} className="text-danger">
                        <OverInvoicedWords {...each} count={each.invoices.length} />
                      </p>
                    ),
                )}
                {beside?.(invoice)}
              </th>
              <td data-label={t('Total')}>
                <AccountingAmount amount={total} {...unit} />
              </td>
              <td data-label={t('Paid')}>
                <AccountingAmount amount={moneyOf(invoice)} {...unit} />
              </td>
              <td data-label={t('Outstanding')}>
                <b>
                  <AccountingAmount amount={outstanding} {...unit} />
                </b>
                {orders && <InvoicePayment isInList invoice={invoice} order={orders.get(id)} />}
              </td>
            </tr>
          )
        })}
      </tbody>
    </table>
  )
}
