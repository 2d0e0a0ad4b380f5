import { useState } from 'react'
import { Link } from 'react-router'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { AccountingAmount } from '#client/crm/accounting/AccountingAmount.tsx'
import { useText } from '#client/crm/accounting/invoices/copy.ts'
import { invoiceCreate, invoiceReview } from '#client/crm/accounting/invoices/data.ts'
import { InvoiceProviderChooser } from '#client/crm/accounting/invoices/InvoiceProviderChooser.tsx'
import { QuantityField } from '#client/crm/accounting/invoices/QuantityField.tsx'
import { ReviewedDialog } from '#client/crm/accounting/ReviewedDialog.tsx'
import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { currencyName } from '#common/core/currencies.ts'
import { subtractDecimals } from '#common/core/decimals.ts'
import { joinFacts } from '#common/core/text/joinFacts.ts'
import type { InvoiceableQuote, InvoiceOptions } from '#common/crm/accounting/invoices/functions.ts'
import type { ChosenProduct } from '#common/crm/accounting/invoices/records.ts'
import { isSameAmount } from '#common/crm/commercial/choosePrice.ts'

interface DraftInvoiceDialogProps {
  options: InvoiceOptions
  onClose: () => void
}

type Line = ChosenProduct & { line: string; quantity: string }

/** Of a difference: it stands on the next invoice in any case. */
const isDue = ({ change, net }: InvoiceableQuote['lines'][number]) => !!change && Number(net) <= 0

const startOf = ({ lines, cycles }: InvoiceableQuote): Line[] =>
  lines.map(line => ({
    line: line.id,
    quantity: cycles ? line.quantity : isDue(line) ? '0' : line.remaining,
    productId: null,
    productName: '',
    uomId: null,
    taxId: null,
    taxName: '',
    taxRate: null,
  }))

/** What of an accepted quotation is invoiced now, and as which products of the accounting system. */
export default function DraftInvoiceDialog({ options: { quotes, bindings }, onClose }: DraftInvoiceDialogProps) {
  const t = useText()
  const { language } = useLanguage()
  const { dateOnly, decimal, money, percent } = useCrmFormatters()
  const [record_id, setRecord] = useState(quotes[0]!.record_id)
  const quote = quotes.find(each => each.record_id === record_id)!
  const [binding_id, setBinding] = useState(bindings[0]!.id)
  const [cycle, setCycle] = useState(quote.cycles?.[0])
  const [journal, setJournal] = useState({ journalId: null as number | null, journalName: '' })
  const [lines, setLines] = useState(() => startOf(quote))
  const replace = (at: number, change: Partial<Line>) =>
    setLines(lines.map((line, place) => (place === at ? { ...line, ...change } : line)))
  const wanted = lines.filter(({ quantity }) => Number(quantity) > 0)
  const changes = quote.lines.flatMap(({ id, change }) => (change ? id : []))
  const nameOf = (line: InvoiceableQuote['lines'][number]) => {
    if (line.change === 'PIECES')
      return isDue(line) ? t('{0}: taken back', line.name) : t('{0}: taken back too much', line.name)
    return isDue(line) ? t('{0}: lower price', line.name) : t('{0}: higher price', line.name)
  }
  const binding = bindings.find(({ id }) => id === binding_id)!
  const isReady =
    !binding.reviewRequired &&
    wanted.length > 0 &&
    wanted.every(({ line, productId }) => productId !== null || changes.includes(line))
  return (
    <ReviewedDialog
      title={t('Create reviewed Odoo draft invoice')}
      description={t('A draft is made in Odoo, once. Whoever keeps the books there checks and posts it.')}
      reviewLabel={t('Review this invoice')}
      saveLabel={t('Create draft invoice')}
      name={quote.title}
      asked={
        isReady
          ? { record_id, binding_id, ...journal, billingCycle: cycle ?? null, lines: wanted, language }
          : undefined
      }
      read={invoiceReview}
      change={invoiceCreate}
      draw={({
        lines: reviewed,
        total,
        withTaxes,
        acceptedWithTaxes,
        whole,
        wholeWithTaxes,
        currency,
        madeElsewhere,
      }) => (
        <>
          <table className="accounting-invoices">
            <tbody>
              {reviewed.map(({ name, quantity, amount }) => (
                <tr key={name}>
                  <th scope="row">
                    <bdi>{name}</bdi> × {decimal(quantity)}
                  </th>
                  <td>
                    <AccountingAmount amount={amount} currency={currency} />
                  </td>
                </tr>
              ))}
              {[
                [t('Total without taxes'), total] as const,
                [t('Total with taxes'), withTaxes] as const,
                [t('Accepted with taxes'), acceptedWithTaxes] as const,
                ...(whole
                  ? [
                      [t('All invoices with this one, without taxes'), whole.invoiced] as const,
                      [t('All that is agreed now, without taxes'), whole.agreed] as const,
                    ]
                  : []),
                ...(wholeWithTaxes
                  ? [
                      [t('All invoices with this one, with taxes'), wholeWithTaxes.invoiced] as const,
                      [t('All that is agreed now, with taxes'), wholeWithTaxes.agreed] as const,
                    ]
                  : []),
              ].map(([name, amount]) => (
                <tr key={name}>
                  <th scope="row">{name}</th>
                  <td>
                    <b>
                      <AccountingAmount amount={amount} currency={currency} />
                    </b>
                  </td>
                </tr>
              ))}
            </tbody>
          </table>
          {madeElsewhere.length > 0 && (
            <Notice>
              {t(
                'Accounting has made invoices for this quotation already: {0}',
                new Intl.ListFormat(language).format(madeElsewhere),
              )}
            </Notice>
          )}
          {(wholeWithTaxes?.isTooMuch || !isSameAmount(withTaxes, acceptedWithTaxes)) && (
            <Notice>{t('With these taxes the customer is invoiced something else than they have accepted.')}</Notice>
          )}
          {whole && !isSameAmount(whole.invoiced, whole.agreed) && (
            <Notice>
              {t(
                'After this invoice, so much of what is agreed is still to be invoiced: {0}, without taxes.',
                money(subtractDecimals(whole.agreed, whole.invoiced), currencyName(currency, language)),
              )}
            </Notice>
          )}
        </>
      )}
      onClose={onClose}
    >
      {quotes.length > 1 && (
        <ChoiceField
          label={t('Accepted quotation')}
          value={record_id}
          onChange={next => {
            const chosen = quotes.find(each => each.record_id === next)!
            setRecord(next)
            setLines(startOf(chosen))
            setCycle(chosen.cycles?.[0])
          }}
          options={quotes.map(each => [each.record_id, each.title] as const)}
        />
      )}
      {bindings.length > 1 && (
        <ChoiceField
          label={t('Account at Odoo')}
          value={binding_id}
          onChange={next => {
            setBinding(next)
            setLines(startOf(quote)) // another company has other products
            setJournal({ journalId: null, journalName: '' })
          }}
          options={bindings.map(({ id, connection, account }) => [id, `${account} · ${connection}`] as const)}
        />
      )}
      {binding.reviewRequired && (
        <Notice
          tone="warning"
          action={
            <Link
              className="font-medium text-primary"
              to={createPageUrl('CRM', { section: 'phonebook', customer: binding.customer_id })}
            >
              {t('Open the customer')}
            </Link>
          }
        >
          {t(
            'The source of this account has changed. First review on the page of the customer whether it is still theirs.',
          )}
        </Notice>
      )}
      {quote.cycles && (
        <ChoiceField
          label={t('Billing date (UTC)')}
          value={cycle ?? ''}
          onChange={setCycle}
          options={quote.cycles.map(day => [day, dateOnly(day)] as const)}
        />
      )}
      <InvoiceProviderChooser
        binding_id={binding_id}
        kind="JOURNAL"
        label={t('Sales journal')}
        chosen={journal.journalName}
        none={t('That of the company')}
        onChoose={choice => setJournal({ journalId: choice?.id ?? null, journalName: choice?.name ?? '' })}
      />
      {quote.lines.map((item, at) => {
        const { id, unit, quantity, unitPrice, taxes, allocated, remaining, net, change } = item
        const line = lines[at]!
        const accepted = taxes.map(rate => percent(Number(rate) * 100)).join(' + ')
        if (change)
          return (
            <fieldset key={record_id + id} className="grid gap-sm">
              <legend className="font-medium">
                <bdi>{nameOf(item)}</bdi>
              </legend>
              <p className="text-muted">
                {t('The difference to what was invoiced before this was agreed')}:{' '}
                <AccountingAmount amount={net} currency={quote.currency} />
              </p>
              {!isDue(item) && (
                <Checkbox
                  checked={line.quantity !== '0'}
                  onCheckedChange={isChosen => replace(at, { quantity: isChosen ? '1' : '0' })}
                >
                  {t('Invoice this difference')}
                </Checkbox>
              )}
            </fieldset>
          )
        return (
          <fieldset key={record_id + id} className="grid gap-sm">
            <legend className="font-medium">
              <bdi>{item.name}</bdi>
            </legend>
            <p className="text-muted">
              {decimal(quantity)} {unit && <bdi>{unit}</bdi>} ×{' '}
              <AccountingAmount amount={unitPrice} currency={quote.currency} />
            </p>
            {!quote.cycles && (
              <p className="text-muted">
                {t('Reserved for original invoice operations')}: {decimal(allocated)} · {t('Remaining quantity')}:{' '}
                {decimal(remaining)} {unit && <bdi>{unit}</bdi>}
              </p>
            )}
            <QuantityField
              label={t('Quantity to invoice')}
              value={line.quantity}
              isFixed={!!quote.cycles}
              onChange={quantity => replace(at, { quantity })}
            />
            <InvoiceProviderChooser
              binding_id={binding_id}
              kind="PRODUCT"
              label={t('Product and native unit')}
              chosen={line.productName}
              none={t('Product not selected')}
              onChoose={choice =>
                replace(at, {
                  productId: choice?.id ?? null,
                  productName: choice?.name ?? '',
                  uomId: choice?.uomId ?? null,
                })
              }
            />
            <InvoiceProviderChooser
              binding_id={binding_id}
              kind="TAX"
              label={t('Tax')}
              chosen={line.taxName}
              none={joinFacts([t('No tax selected'), accepted && t('accepted with {0}', accepted)])}
              onChoose={choice =>
                replace(at, { taxId: choice?.id ?? null, taxName: choice?.name ?? '', taxRate: choice?.rate ?? null })
              }
            />
          </fieldset>
        )
      })}
    </ReviewedDialog>
  )
}
