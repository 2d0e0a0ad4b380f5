/*
 * Draws the page of one accounting record from several reads that start from its id. The record
 * itself leads to the account it belongs to, the account to a binding, and the binding to the
 * customer who is linked in the header. Orders and the warning about too much invoiced are asked
 * for only when the record is an invoice. Below the current facts stands the history of
 * observations, read page by page and drawn with the same facts component as the record.
 */
import '#client/crm/accounting/accounting.css'
import { Link } from 'react-router'
import { useRecord } from '#client/core/data/useRecord.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { AccountingResourceFacts, nameOfResource } from '#client/crm/accounting/AccountingResourceFacts.tsx'
import { useText } from '#client/crm/accounting/copy.ts'
import { CreditNotes, useCreditNotes } from '#client/crm/accounting/CreditNotes.tsx'
import { OverInvoicedWords, useOverInvoiced } from '#client/crm/accounting/shared/OverInvoiced.tsx'
import { CrmPageHeader } from '#client/crm/foundation/shared/CrmPageHeader.tsx'
import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { InvoicePayment } from '#client/crm/payments/shared/InvoicePayment.tsx'
import { useInvoiceOrders } from '#client/crm/payments/shared/useInvoiceOrders.ts'
import { MissingPaper, WaitingPaper } from '#client/crm/records/shared/CrmPaper.tsx'
import { useCustomerName } from '#client/crm/records/shared/customerNames.ts'
import { AppPage } from '#client/ui/kit/AppPage.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { pickLanguageText } from '#common/core/text/language.ts'
import { titleOfCrmSection } from '#common/crm/foundation/sections.ts'

/** One account, invoice or payment: how it stands, and all that was ever said of it. */
export default function ReferencePage({ id }: { id: string }) {
  const t = useText()
  const { language } = useLanguage()
  const { decimal } = useCrmFormatters()
  // Everything below that needs the type or the account of the record waits for this read, which
  // is why the later hooks take an empty list or null at first.
  const { record: resource, isLoading, error, reload } = useRecord('CrmAccountingResource', id)
  // The newest observation comes first, twenty at a time, and loadMore brings the older ones. This
  // read needs only the id, so it doesn't wait for the record.
  const observations = useRecords('CrmAccountingObservation', {
    query: { resource_id: id },
    sort: '-observation',
    limit: 20,
  })
  // The customer is bound to the account, not to the single invoice or payment, so this asks by
  // account_id. Retired bindings are left out, and one is enough to find the customer. Without an
  // account there is no query.
  const { records: bindings } = useRecords(
    'CrmAccountingBinding',
    resource?.account_id ? { query: { resource_id: resource.account_id, retired: false }, limit: 1 } : null,
  )
  // Hooks have to run on every render, so the condition sits in the argument and not around the
  // call. An account or a payment asks for no orders.
  const orders = useInvoiceOrders(resource?.resourceType === 'INVOICE' ? [id] : [])
  // The same condition as for orders, here with null for whatever is no invoice. Only the first
  // result is used, since one id is asked for.
  const [over] = useOverInvoiced(resource?.resourceType === 'INVOICE' ? { resourceId: [id] } : null)
  const notes = useCreditNotes(resource ? [resource] : [])
  // Undefined until a binding is found, and for good if the account has none. The header then
  // leaves out the customer.
  const customer_id = bindings[0]?.customer_id
  const customer = useCustomerName(customer_id ?? '')
  // This return has to stay below all hooks: React needs the same hooks in the same order on every
  // render, and the record arrives only on a later one. Once loading is over, a missing record is
  // shown with its error and a way to try again.
  if (!resource)
    return isLoading ? (
      <WaitingPaper />
    ) : (
      <MissingPaper kind="CrmAccountingResource" id={id} error={error} reload={reload} />
    )
  // The payment button waits for orders, and an invoice without an entry there is passed on with
  // an undefined order. Evidence is optional on an observation, so its digest is drawn only where
  // there is one.
  return (
    <AppPage size="narrow">
      <CrmPageHeader
        title={<bdi>{nameOfResource(resource)}</bdi>}
        actions={orders && <InvoicePayment invoice={resource} order={orders.get(id)} />}
        eyebrow={
          <>
            <Link to={createPageUrl('CRM', { section: 'accounting' })}>
              {pickLanguageText(language, ...titleOfCrmSection('accounting'))}
            </Link>
            {customer && (
              <>
                <span aria-hidden>·</span>
                <Link to={createPageUrl('CRM', { section: 'phonebook', customer: customer_id })}>
                  <bdi>{customer}</bdi>
                </Link>
              </>
            )}
          </>
        }
      />
      {over && (
        <Notice tone="warning">
          <OverInvoicedWords {...over} count={over.invoices.length} />
        </Notice>
      )}
      <div className="grid gap-sm">
        <AccountingResourceFacts resource={resource} />
        <CreditNotes notes={notes} invoice_id={id} />
      </div>
      <section className="grid gap-md" aria-label={t('Original observation history')}>
        <h2 className="type-h3">{t('Original observation history')}</h2>
        <p className="text-muted">{t('These are immutable observations, not a live account balance.')}</p>
        <ErrorNotice error={observations.error} onRetry={observations.reload} />
        <ol className="accounting-history">
          {observations.records.map(each => (
            <li key={each.id}>
              <h3>
                {t('Observation revision')} {decimal(String(each.observation))}
              </h3>
              <AccountingResourceFacts resource={each} />
              {each.evidence && (
                <p className="text-muted">
                  {t('Original input digest')} ·{' '}
                  <bdi dir="ltr" className="break-all">
                    {each.evidence.sha256}
                  </bdi>
                </p>
              )}
            </li>
          ))}
        </ol>
        {observations.hasMore && (
          <Button
            className="justify-self-start"
            variant="ghost"
            size="sm"
            busy={observations.isLoading}
            onClick={observations.loadMore}
          >
            {t('More original observations')}
          </Button>
        )}
      </section>
    </AppPage>
  )
}
