import { isSameUnit } from '#common/core/currencies.ts'
import { addDecimals, compareDecimals, type Decimal, multiplyDecimals } from '#common/core/decimals.ts'
import type { SalesTarget } from '#common/crm/forecasts/records.ts'
import { isSameProductUnit } from '#common/crm/products/units.ts'
import type { CountedResource as Resource, CreditedInvoice } from '#server/crm/forecasts/shared/findCreditedInvoices.ts'

const sum = (decimals: readonly Decimal[]) => addDecimals(['0', ...decimals])
export const negate = (decimal: Decimal) => multiplyDecimals(decimal, '-1')

/** Why something does not count, as people read it. */
type Exclusion = 'currencyMismatch' | 'outsidePeriod' | 'missingOriginalFacts' | 'unposted' | 'ambiguousCredit'

/** Whether it holds: a draft and what was cancelled do not. */
const isPosted = ({ state }: Resource) => state === 'POSTED' || state === 'PAID'

/** What one of them adds, and when. Nothing where the source does not say it. */
function factOf(resource: Resource, { measure, productCode, amountUnit }: SalesTarget): Decimal | undefined {
  const { net, lines } = resource
  if (measure === 'INVOICED_VALUE') return net ?? undefined
  if (!lines) return
  if (measure === 'PRODUCT_QUANTITY') {
    const wanted = lines.filter(
      line => line.productCode === productCode && isSameProductUnit(line.unit ?? '', amountUnit ?? ''),
    )
    return wanted.some(({ quantity }) => !quantity) ? undefined : sum(wanted.map(({ quantity }) => quantity!))
  }
  return lines.some(line => !line.net || !line.cost)
    ? undefined
    : sum(lines.flatMap(line => [line.net!, negate(line.cost!)]))
}

/**
 * The money that came for an invoice: as the source tells it, or else each payment that was for nothing else, and of the rest only that it
 * is not known. What a credit note has settled is no money, though `paid` contains it.
 */
function paymentsOf({ invoice, payments, creditNotes }: CreditedInvoice) {
  if (invoice.receipts) return invoice.receipts.map(receipt => ({ ...invoice, ...receipt }))
  const known = payments.flatMap(({ status, paid, total, paidOn, issuedOn, ...payment }) =>
    ['CANCELLED', 'DRAFT'].includes(status.trim().toUpperCase())
      ? []
      : { ...payment, amount: paid ?? total ?? undefined, on: paidOn ?? issuedOn },
  )
  const settled = [...known, ...creditNotes.filter(isPosted).map(({ total, ...note }) => ({ ...note, amount: total }))]
  // Of another currency nobody can say what it has settled.
  if (!settled.every(each => each.amount && isSameUnit(each, invoice))) return known
  const rest = addDecimals([invoice.paid ?? '0', ...settled.map(({ amount }) => negate(amount!.replace('-', '')))])
  if (compareDecimals(rest, '0') <= 0) return known
  return [...known, { ...invoice, amount: known.length ? undefined : rest, on: invoice.paidOn }]
}

/** What invoices and payments come to, each by its own day. What the source does not say is left out, and said to be. */
export function measureInvoices(target: SalesTarget, credited: readonly CreditedInvoice[]) {
  const { measure, connectionId, startsOn, endsOn } = target
  const excluded: Record<Exclusion, number> = {
    currencyMismatch: 0,
    outsidePeriod: 0,
    missingOriginalFacts: 0,
    unposted: 0,
    ambiguousCredit: 0,
  }
  const isInUnit = (resource: Pick<Resource, 'currency' | 'amountUnit'>) =>
    measure === 'PRODUCT_QUANTITY' || isSameUnit(resource, target)
  const amounts: Decimal[] = []
  function add(
    resource: Pick<Resource, 'currency' | 'amountUnit'>,
    amount: Decimal | undefined,
    on: string | null | undefined,
  ) {
    if (!isInUnit(resource)) excluded.currencyMismatch++
    else if (!amount || !on) excluded.missingOriginalFacts++
    else if (on < startsOn || on > endsOn) excluded.outsidePeriod++
    else amounts.push(amount)
  }
  for (const each of credited) {
    const { invoice, creditNotes, isAmbiguous } = each
    if (invoice.connection_id !== connectionId) continue
    if (!isPosted(invoice)) excluded.unposted++
    else if (isAmbiguous) excluded.ambiguousCredit++
    else if (measure === 'CASH_VALUE') for (const payment of paymentsOf(each)) add(payment, payment.amount, payment.on)
    else {
      add(invoice, factOf(invoice, target), invoice.issuedOn)
      for (const note of creditNotes.filter(isPosted)) {
        const fact = factOf(note, target)
        // Some systems write it as less than nothing already.
        add(note, fact?.startsWith('-') ? fact : fact && negate(fact), note.issuedOn)
      }
    }
  }
  return { actual: sum(amounts), excluded }
}
