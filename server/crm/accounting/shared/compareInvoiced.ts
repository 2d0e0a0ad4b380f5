import { minorDigitsOf } from '#common/core/currencies.ts'
import {
  addDecimals,
  compareDecimals,
  type Decimal,
  divideDecimal,
  multiplyDecimals,
  roundDecimal,
  subtractDecimals,
} from '#common/core/decimals.ts'
import { groupBy } from '#common/core/groupBy.ts'
import type { RecordOf } from '#common/core/records.ts'
import {
  amountOf,
  type Change,
  type InvoiceableLine,
  invoiceableLines,
  matchLines,
  type Part,
  payableOf,
  readChange,
  takenOf,
} from '#common/crm/accounting/invoices/draftLines.ts'
import type { InvoicedLine } from '#common/crm/accounting/invoices/records.ts'
import type { Reading } from '#server/core/feature.ts'
import { findFamily } from '#server/crm/accounting/shared/findFamily.ts'
import { type Invoiced, listInvoiced } from '#server/crm/accounting/shared/listInvoiced.ts'
import { type Agreed, agreeOn, readAgreement, totalOf } from '#server/crm/accounting/shared/readAgreement.ts'

/** A line of an invoice: which item of which version of a quotation it is about. */
interface Entry {
  version_id: string
  id: string
  /** With which version it was invoiced. */
  invoicedFor: string
  change?: Change
  invoiced: InvoicedLine
}

/** By how much the invoices of an item differ from what is agreed of it now. The next one makes up for it with these lines. */
export interface Difference {
  /** The quotation in which it is agreed now, if it still is. */
  record_id?: string
  item: InvoiceableLine
  amount: Decimal
  parts: (Pick<Entry, 'version_id' | 'id' | 'invoiced'> & { change: Change })[]
}

/** What was invoiced for a quotation and its amendments, beside what is agreed now. All of it without taxes. */
export interface Comparison {
  accepted: Agreed[]
  /** Those invoices of them that count. */
  invoiced: Invoiced[]
  /** What of the items is invoiced, by the quotation in which they stand. */
  taken: (Part & { record_id: string })[]
  differences: Difference[]
  /** Missing where no amendment was accepted: then nothing is compared. */
  whole?: {
    currency: string
    agreed: Decimal
    /** What can still be invoiced of that. Below zero, so much was invoiced that is not agreed any more. */
    left: Decimal
    withTaxes: WithTaxes
  }
}

/** The same with taxes: those of the quotations, and those that were chosen for the invoices. */
interface WithTaxes {
  agreed: Decimal
  invoiced: Decimal
  /** Taxes in `invoiced` that the customer had never accepted: whoever made the invoices has chosen them all the same. */
  added: Decimal
  /** Taxes that the customer had accepted, and that are missing in `invoiced`: whoever made the invoices has left them out. */
  omitted: Decimal
  /** Of both: each has rounded its tax. */
  lines: number
}

/**
 * By how much more is invoiced than agreed, with taxes. Nothing where that is only rounding, or a tax that stood on no quotation: no amendment
 * makes that too much.
 */
export function findTaxedExcess({ agreed, invoiced, added, lines }: WithTaxes, currency: string) {
  const excess = subtractDecimals(subtractDecimals(invoiced, added), agreed)
  return isMoreThanRounding(excess, lines, currency) ? excess : undefined
}

/** Whether nothing is left to invoice, with taxes: accounting can have given back only the one or the other. */
export const isFullyInvoiced = ({ agreed, invoiced, added }: WithTaxes) =>
  compareDecimals(subtractDecimals(invoiced, added), agreed) >= 0

/** Whether the customer has agreed to pay more than is invoiced, with taxes. Those that were left out stay so. */
export const isTaxMissing = ({ agreed, invoiced, omitted, lines }: WithTaxes, currency: string) =>
  isMoreThanRounding(subtractDecimals(subtractDecimals(agreed, invoiced), omitted), lines, currency)

export const isMoreThanRounding = (amount: Decimal, lines: number, currency: string) =>
  compareDecimals(amount, divideDecimal(String(lines), 10 ** minorDigitsOf(currency))) > 0

interface Place {
  version_id: string
  id: string
}

interface Books {
  itemAt: (place: Place) => InvoiceableLine | undefined
  /** The same for all that stand for one item in any version: what was invoiced of it under one, another can have taken back. */
  originOf: (place: Place) => string
  /** Places in which amounts are rounded. */
  digits: number
}

const isNothing = (amount: Decimal) => !compareDecimals(amount, '0')
const isPositive = (amount: Decimal) => compareDecimals(amount, '0') > 0
const sum = (amounts: readonly Decimal[]) => addDecimals(['0', ...amounts])
const least = (one: Decimal, other: Decimal) => (compareDecimals(one, other) < 0 ? one : other)
const minus = (amount: Decimal) => subtractDecimals('0', amount)

/** A share of an amount, and all of it for the whole. */
const shareOf = (amount: Decimal, part: Decimal, whole: Decimal, places: number) =>
  compareDecimals(part, whole) ? roundDecimal(divideDecimal(multiplyDecimals(amount, part), whole), places) : amount

const amountIn = (entries: readonly Entry[]) => sum(entries.map(({ invoiced }) => invoiced.amount))
const piecesIn = (entries: readonly Entry[]) =>
  sum(entries.flatMap(({ change, invoiced }) => (change === 'PRICE' ? [] : invoiced.quantity)))

const toEntries = ({ quoteVersionId, lines }: Pick<Invoiced, 'quoteVersionId' | 'lines'>) =>
  lines.map((line): Entry => {
    const version_id = line.version_id ?? quoteVersionId
    return { ...readChange(line.line), invoicedFor: quoteVersionId, version_id, invoiced: line }
  })

/**
 * What makes up for earlier invoices of an item of which `kept` pieces are agreed now, which come to `worth`: pieces that are taken back, and
 * the difference of the price for the others. Each with the tax under which that was invoiced.
 */
function makeUp(before: readonly Entry[], kept: Decimal, worth: Decimal, digits: number) {
  const groups = [...groupBy(before, ({ invoiced }) => String(invoiced.taxId)).values()]
  let rest = { pieces: kept, worth }
  return groups.flatMap(alike => {
    const [pieces, amount] = [piecesIn(alike), amountIn(alike)]
    const staying = isPositive(pieces) ? least(pieces, rest.pieces) : '0'
    const back = subtractDecimals(pieces, staying)
    const given = isNothing(back) ? '0' : shareOf(amount, back, pieces, digits)
    const value = isNothing(staying) ? '0' : shareOf(rest.worth, staying, rest.pieces, digits)
    rest = { pieces: subtractDecimals(rest.pieces, staying), worth: subtractDecimals(rest.worth, value) }
    // That of the last invoice that names a product.
    const { invoiced } = alike.find(({ invoiced }) => invoiced.productId !== null) ?? alike[0]!
    const returned = { ...invoiced, quantity: minus(back), amount: minus(given) }
    const price = subtractDecimals(value, subtractDecimals(amount, given))
    // One more piece of the product would count as sold.
    const changed = { ...invoiced, productId: null, productName: '', uomId: null, quantity: '1', amount: price }
    return [
      ...(isNothing(back) ? [] : [{ change: 'PIECES' as const, invoiced: returned }]),
      ...(isNothing(price) ? [] : [{ change: 'PRICE' as const, invoiced: changed }]),
    ]
  })
}

const nameOf = ({ version_id, id }: Place) => `${version_id} ${id}`

/** Follows each item through all versions, the oldest one first. One that is missing for a while can come back. */
function followItems(versions: readonly { id: string; all: readonly InvoiceableLine[] }[]): Omit<Books, 'digits'> {
  const items = new Map<string, InvoiceableLine>()
  const origins = new Map<string, string>()
  /** Each as it stood last, with its origin. */
  let known = new Map<InvoiceableLine, string>()
  for (const { id: version_id, all } of versions) {
    const before = new Map([...matchLines([...known.keys()], all)].map(([line, now]) => [now, line]))
    const now = all.map(line => {
      const name = nameOf({ version_id, id: line.id })
      const earlier = before.get(line)
      const origin = (earlier && known.get(earlier)) ?? name
      if (earlier) known.delete(earlier)
      items.set(name, line)
      origins.set(name, origin)
      return [line, origin] as const
    })
    known = new Map([...now, ...known])
  }
  return {
    itemAt: place => items.get(nameOf(place)),
    originOf: place => origins.get(nameOf(place)) ?? nameOf(place),
  }
}

/**
 * Those invoices of an item on which a tax is missing that was agreed since. No line adds a tax to an earlier invoice: these pieces are taken
 * back as they were invoiced, and can be invoiced anew. A tax that somebody has left out though it was agreed then stays left out.
 */
function findUntaxed({ taxes, namedBps = 0 }: InvoiceableLine, before: readonly Entry[], { itemAt }: Books) {
  const isRaised = (entry: Entry) =>
    namedBps > (itemAt(entry)?.namedBps ?? 0) && compareDecimals(sum(taxes), entry.invoiced.taxRate ?? '0') > 0
  return [...groupBy(before, ({ invoiced }) => String(invoiced.taxId)).values()].flatMap(alike => {
    const made = alike.filter(({ change }) => !change)
    return made.length && made.every(isRaised) ? alike : []
  })
}

/** What is invoiced of the items that are agreed, and by how much all invoices differ from that: also by their taxes, if `byTax`. */
function match(agreed: readonly Agreed[], entries: readonly Entry[], on: Books, byTax = false) {
  const { itemAt, originOf, digits } = on
  const taken: Comparison['taken'] = []
  const differences: Difference[] = []
  const rest = new Set(entries)
  // Two quotations that hold beside each other can name the same.
  const places = new Set(
    agreed.flatMap(({ version, lines }) => lines.map(({ id }) => nameOf({ version_id: version.id, id }))),
  )
  function add(of: Pick<Difference, 'record_id' | 'item'>, version_id: string, parts: ReturnType<typeof makeUp>) {
    const amount = sum(parts.map(({ invoiced }) => invoiced.amount))
    const named = parts.map(part => ({ ...part, version_id, id: of.item.id }))
    if (parts.length) differences.push({ ...of, amount, parts: named })
  }
  for (const { quote, version, lines } of agreed) {
    if (version.snapshot.recurrence) continue
    const { currency } = version.snapshot
    const entriesOf = groupBy([...rest], entry => (places.has(nameOf(entry)) ? nameOf(entry) : originOf(entry)))
    for (const item of lines) {
      const place = { version_id: version.id, id: item.id }
      const alike = [...new Set([nameOf(place), originOf(place)])].flatMap(name => entriesOf.get(name) ?? [])
      const isOwn = ({ version_id, invoicedFor, change }: Entry) =>
        !change && invoicedFor === version.id && version_id === version.id
      const own = alike.filter(isOwn).map(({ invoiced }) => ({ ...invoiced, line: item.id }))
      const earlier = alike.filter(entry => !isOwn(entry))
      const untaxed = new Set(byTax ? findUntaxed(item, earlier, on) : [])
      for (const entry of alike) if (!untaxed.has(entry)) rest.delete(entry)
      const before = earlier.filter(entry => !untaxed.has(entry))
      taken.push(...own.map(part => ({ ...part, record_id: quote.id })))
      if (!before.length) continue
      const free = subtractDecimals(item.quantity, takenOf(item, own).quantity)
      const pieces = piecesIn(before)
      const kept = isPositive(pieces) ? least(pieces, free) : '0'
      const amount = isPositive(kept) ? amountOf(item, kept, own, currency)! : '0'
      if (isPositive(kept)) taken.push({ record_id: quote.id, line: item.id, quantity: kept, amount })
      add({ record_id: quote.id, item }, version.id, makeUp(before, kept, amount, digits))
    }
  }
  for (const alike of groupBy([...rest], originOf).values()) {
    const [{ version_id, id, invoiced }] = alike as [Entry]
    const known = itemAt({ version_id, id }) ?? {
      id,
      name: invoiced.name,
      quantity: '0',
      unitPrice: '0',
      taxes: [],
      net: '0',
    }
    add({ item: known }, version_id, makeUp(alike, '0', '0', digits))
  }
  return { taken, differences }
}

/** All that was ever accepted, the first one first: also versions in whose place a later one of the same quotation was. */
function withEarlier(accepted: readonly Agreed[], older: readonly (Agreed['version'] & Pick<Agreed, 'all'>)[]) {
  const earlier = older.flatMap(({ all, ...version }): Agreed | [] => {
    const now = accepted.find(({ quote }) => quote.id === version.record_id)
    const { status, noted_at } = version.outcome ?? {}
    return now && noted_at && status === 'ACCEPTED' ? { ...now, version, accepted_at: noted_at, all } : []
  })
  return [...earlier, ...accepted].toSorted((a, b) => Date.parse(a.accepted_at) - Date.parse(b.accepted_at))
}

/**
 * What accounting has lowered makes up for what an amendment has taken back, and for no more: money that was given back out of kindness would
 * be invoiced again. It counts as if invoices had made up for it after the amendment that came first.
 */
function findCorrections(
  steps: readonly Agreed[],
  compared: readonly Invoiced[],
  entries: readonly Entry[],
  on: Books,
) {
  const corrections: Entry[] = []
  let rest = sum(compared.map(({ corrected }) => corrected))
  for (let count = 1; count <= steps.length && isPositive(rest); count++) {
    const known = steps.slice(0, count)
    const agreed = agreeOn(
      known.filter(({ quote }, at) => !known.slice(at + 1).some(next => next.quote.id === quote.id)),
    )
    const isKnown = ({ invoicedFor }: Entry) => !steps.slice(count).some(({ version }) => version.id === invoicedFor)
    const later = entries.filter(entry => entry.change && !isKnown(entry))
    const before = [
      ...entries.filter(isKnown),
      // What a later invoice has taken back accounting does not make up for as well.
      ...[...groupBy(later, on.originOf).values()].filter(alike => isPositive(minus(amountIn(alike)))).flat(),
    ]
    for (const { amount, parts } of match(agreed, [...before, ...corrections], on).differences) {
      const due = minus(amount)
      if (!isPositive(due)) continue
      const given = least(rest, due)
      rest = subtractDecimals(rest, given)
      let open = given
      for (const [at, { invoiced, ...part }] of parts.entries()) {
        // The last one takes what rounding has left.
        const amount = at === parts.length - 1 ? minus(open) : shareOf(invoiced.amount, given, due, on.digits)
        open = addDecimals([open, amount])
        corrections.push({
          ...part,
          invoicedFor: agreed.at(-1)!.version.id,
          // A part of the money takes back no piece by itself.
          change: compareDecimals(given, due) ? 'PRICE' : part.change,
          invoiced: { ...invoiced, amount },
        })
      }
    }
  }
  return corrections
}

/** What the tax of an invoiced line comes to beyond that which the customer had accepted with its quotation. Below zero, so much was left out. */
function taxBeside(entry: Entry, entries: readonly Entry[], { itemAt, originOf, digits }: Books) {
  const { taxId, taxRate, amount } = entry.invoiced
  // What makes up for an earlier invoice goes by the quotation of that one.
  const isMadeUpFor = (earlier: Entry) =>
    !earlier.change && earlier.invoiced.taxId === taxId && originOf(earlier) === originOf(entry)
  const accepted = itemAt((entry.change && entries.find(isMadeUpFor)) || entry)?.taxes
  const rate = accepted ? subtractDecimals(taxRate ?? '0', sum(accepted)) : '0'
  return {
    isAdded: isPositive(rate),
    tax: roundDecimal(multiplyDecimals(amount, multiplyDecimals(rate, '0.01')), digits),
  }
}

/** The same of a whole invoice: what accounting has lowered since was that tax at first. */
function addedTo({ total, tax, ...draft }: Invoiced, entries: readonly Entry[], on: Books) {
  const beside = toEntries(draft).map(entry => taxBeside(entry, entries, on))
  const added = sum(beside.flatMap(({ isAdded, tax }) => (isAdded ? tax : [])))
  const lowered = subtractDecimals(subtractDecimals(payableOf(draft), total), tax)
  return isPositive(added) ? subtractDecimals(added, least(added, lowered)) : added
}

/** Compares all invoices for a quotation and its amendments with what is agreed now. */
export async function compareInvoiced(
  quote: RecordOf<'CrmRecord'>,
  inside: Pick<Reading, 'list'>,
): Promise<Comparison> {
  const family = await findFamily(quote, inside)
  const accepted = await readAgreement(quote, inside, family)
  const invoiced = await listInvoiced(
    family.map(({ id }) => id),
    inside,
  )
  const ofItems = invoiced.filter(({ billingCycle }) => !billingCycle)
  // An amendment can have been voided since, or a later version accepted: what was invoiced for it still is.
  const isOfVoided = ({ record_id }: Invoiced) => !accepted.some(({ quote }) => quote.id === record_id)
  const [first, ...amendments] = accepted
  // What makes up for an earlier version says so, also once accounting has cancelled the invoices for that.
  const isOfFirst = ({ quoteVersionId, lines }: Invoiced) =>
    quoteVersionId === first?.version.id && !lines.some(({ line }) => readChange(line).change)
  if (!first || (!amendments.length && ofItems.every(isOfFirst))) {
    const taken = ofItems.flatMap(({ record_id, lines }) => lines.map(line => ({ ...line, record_id })))
    return { accepted, invoiced, taken, differences: [] }
  }
  // Where a quotation repeats, nothing is counted back.
  const compared = ofItems.filter(draft => {
    if (isOfVoided(draft)) return true
    const at = accepted.findIndex(({ quote }) => quote.id === draft.record_id)
    const { place } = accepted[at]!
    return !accepted.slice(at).some(each => each.place === place && each.version.snapshot.recurrence)
  })
  const entries = compared.flatMap(toEntries)
  const isAccepted = (id: string) => accepted.some(({ version }) => version.id === id)
  const hasOlder =
    accepted.some(({ version }) => version.version > 1) || entries.some(each => !isAccepted(each.version_id))
  const query = { record_id: family.map(({ id }) => id) }
  const stored = hasOlder ? await inside.list('CrmQuoteVersion', { query, limit: 1000 }) : []
  const named = new Set(entries.map(({ version_id }) => version_id))
  const older = stored.flatMap(version => {
    const isNamed = named.has(version.id) || version.outcome?.status === 'ACCEPTED'
    return isNamed && !isAccepted(version.id) ? { ...version, all: invoiceableLines(version) } : []
  })
  const versions = [...accepted.map(({ version, all }) => ({ ...version, all })), ...older].toSorted(
    (one, other) => Date.parse(one.created_date) - Date.parse(other.created_date),
  )

  const items = accepted.flatMap(({ version: { snapshot }, lines }) =>
    snapshot.recurrence ? [] : lines.map(({ net }) => ({ net, currency: snapshot.currency })),
  )
  const [currency = quote.currency ?? '', ...others] = new Set([...items, ...compared].map(each => each.currency))
  const on = { ...followItems(versions), digits: minorDigitsOf(currency) }
  // Older amendments could be in another currency than what they amend.
  if (others.length) return { accepted, invoiced, taken: match(accepted, entries, on).taken, differences: [] }
  const all = [...entries, ...findCorrections(withEarlier(accepted, older), compared, entries, on)]
  const agreed = sum(items.map(({ net }) => net))
  const left = subtractDecimals(agreed, amountIn(all))
  const lasting = accepted.filter(({ version }) => !version.snapshot.recurrence)
  const withTaxes: WithTaxes = {
    agreed: sum(lasting.map(totalOf)),
    invoiced: sum(compared.map(({ total, corrected, tax }) => addDecimals([subtractDecimals(total, corrected), tax]))),
    added: sum(compared.map(draft => addedTo(draft, entries, on))),
    omitted: minus(
      sum(entries.map(entry => taxBeside(entry, entries, on)).flatMap(({ isAdded, tax }) => (isAdded ? [] : tax))),
    ),
    lines: items.length + entries.length,
  }
  return { accepted, invoiced, ...match(accepted, all, on, true), whole: { currency, agreed, left, withTaxes } }
}
