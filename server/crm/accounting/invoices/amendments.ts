import type { Day } from '#common/core/days.ts'
import { addDecimals, compareDecimals, subtractDecimals } from '#common/core/decimals.ts'
import type { RecordOf } from '#common/core/records.ts'
import {
  amountOf,
  findSameLine,
  type InvoiceableLine,
  invoiceableLines,
  type Part,
  riseOf,
  takenOf,
} from '#common/crm/accounting/invoices/draftLines.ts'
import type { Changing, Reading } from '#server/core/feature.ts'
import { isActive, listDrafts } from '#server/crm/accounting/invoices/listDrafts.ts'
import { findFamily } from '#server/crm/accounting/shared/findFamily.ts'

interface Agreed {
  record: RecordOf<'CrmRecord'>
  lines: InvoiceableLine[]
  /** The days on which its cycles begin, if it repeats. */
  cycles?: Day[]
  /** What of it is invoiced itself. */
  own: readonly Part[]
  currency: string
}

const linesOf = (version?: RecordOf<'CrmQuoteVersion'>) =>
  version && !version.snapshot.recurrence ? invoiceableLines(version.snapshot) : []

/**
 * What of an accepted quotation is invoiced with others: what was invoiced before it was agreed anew, and all that a later amendment names
 * again. What an amendment does not name stays with the quotation before. If it has raised the price of what was invoiced, the difference is
 * an item of its own.
 */
export async function findElsewhere({ record, lines, cycles, own, currency }: Agreed, c: Reading | Changing) {
  const family = await findFamily(record, c)
  if (family.length === 1) return { parts: [], cycles: [], rises: [] }
  const place = family.findIndex(({ id }) => id === record.id)
  const others = family.toSpliced(place, 1).map(({ id }) => id)
  const drafts = (await listDrafts(others, c)).filter(isActive)
  const versions = await c.asSystem.list('CrmQuoteVersion', { query: { record_id: others }, limit: 1000 })
  const later = family.slice(place + 1).flatMap(({ id, status, quote_version }) => {
    const isCurrent = (each: (typeof versions)[number]) =>
      each.record_id === id && each.version === (quote_version ?? 1)
    return status === 'ACCEPTED' ? (versions.find(isCurrent) ?? []) : []
  })
  if (cycles) {
    const starts = later.flatMap(({ snapshot }) => snapshot.recurrence?.startDate ?? [])
    const isElsewhere = (day: Day) =>
      starts.some(start => start <= day) || drafts.some(({ billingCycle }) => billingCycle === day)
    return { parts: [], cycles: cycles.filter(isElsewhere), rises: [] }
  }
  const named = later.map(linesOf)
  const invoiced = drafts.map(draft => ({
    parts: draft.lines,
    currency: draft.currency,
    all: linesOf(versions.find(({ id }) => id === draft.quoteVersionId)),
  }))
  const parts: Part[] = []
  const rises: InvoiceableLine[] = []
  for (const line of lines) {
    const left = subtractDecimals(line.quantity, takenOf(line, own).quantity)
    const before = invoiced.flatMap(({ parts, all, ...draft }) => {
      const same = findSameLine(line, lines, all)
      if (!same) return []
      const { quantity, amount } = takenOf(same, parts)
      return { quantity, amounts: [amount, takenOf({ id: riseOf(same.id) }, parts).amount], currency: draft.currency }
    })
    const invoicedBefore = addDecimals(['0', ...before.map(({ quantity }) => quantity)])
    const isNamed = named.some(all => findSameLine(line, lines, all))
    const quantity = isNamed || compareDecimals(invoicedBefore, left) > 0 ? left : invoicedBefore
    if (compareDecimals(quantity, '0') <= 0) continue
    const amount = amountOf(line, quantity, own, currency)
    if (amount === undefined) continue
    parts.push({ line: line.id, quantity, amount })
    if (isNamed || before.some(each => each.currency !== currency)) continue
    const net = subtractDecimals(
      amountOf(line, quantity, [], currency)!,
      addDecimals(before.flatMap(({ amounts }) => amounts)),
    )
    if (compareDecimals(net, '0') > 0)
      rises.push({ ...line, id: riseOf(line.id), unit: undefined, quantity: '1', unitPrice: net, net, isRise: true })
  }
  return { parts, cycles: [], rises }
}
