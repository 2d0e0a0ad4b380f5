import { codeOfUnit } from '#common/core/currencies.ts'
import { addDays, type Day } from '#common/core/days.ts'
import { addDecimals, compareDecimals } from '#common/core/decimals.ts'
import { groupBy } from '#common/core/groupBy.ts'
import type { Balance } from '#common/crm/accounting/functions.ts'
import type { Reading } from '#server/core/feature.ts'
import { findUnbooked, sumUnbooked } from '#server/crm/accounting/shared/findUnbooked.ts'
import { listUnreviewed } from '#server/crm/accounting/shared/listUnreviewed.ts'
import { findProfileIds } from '#server/crm/customers/shared/findProfiles.ts'

/** More accounts than this nobody has. */
const MOST_ACCOUNTS = 500

/** The accounts of these profiles, as far as the caller may read them. */
export const listBindings = (customer_ids: readonly string[], c: Pick<Reading, 'list'>) =>
  c.list('CrmAccountingBinding', {
    query: { customer_id: [...customer_ids], retired: false },
    sort: 'created_date',
    limit: MOST_ACCOUNTS,
  })

/**
 * What accounts say of themselves: those that are read together with their invoices, and others as long as no invoice of them is known.
 * A draft says nothing of what is owed.
 */
async function readOwing(ids: string[], c: Reading) {
  const accounts = await c.list('CrmAccountingResource', { query: { id: ids }, limit: MOST_ACCOUNTS })
  const owing = accounts.filter(({ outstanding }) => outstanding && compareDecimals(outstanding, '0') > 0)
  if (!owing.length) return []
  const query = { account_id: owing.map(({ id }) => id), resourceType: 'INVOICE' } as const
  const known = await c.group('CrmAccountingResource', { query, by: ['account_id', 'state'] })
  const withInvoices = new Set(known.flatMap(({ by: [id, state] }) => (state === 'DRAFT' ? [] : id)))
  return owing.flatMap(({ id, origin, currency, amountUnit, outstanding }) =>
    origin !== 'QUALIFIED_PROVIDER' && withInvoices.has(id)
      ? []
      : [{ id, currency: currency ?? '', amountUnit: amountUnit ?? '', owed: outstanding! }],
  )
}

/**
 * What a customer owes, by the id of any of their profiles: a balance for each currency and unit, over all invoices that the caller may
 * read. Each invoice counts once, however many records link to it. `today` is the day of whoever looks.
 */
export async function readBalances(
  { customer_id, today }: { customer_id: string; today: Day },
  c: Reading,
): Promise<Balance[]> {
  const bindings = await listBindings(await findProfileIds(customer_id, c), c)
  if (!bindings.length) return []
  const resourceIds = bindings.map(({ resource_id }) => resource_id)
  const [unreviewed, unbooked, owing, notes, groups] = await Promise.all([
    listUnreviewed(bindings, c),
    findUnbooked({ account_id: resourceIds }, c),
    readOwing(resourceIds, c),
    c.group('CrmAccountingResource', {
      query: { account_id: resourceIds, resourceType: 'CREDIT_NOTE', state: 'POSTED' },
      by: ['currency', 'amountUnit', 'account_id'],
      sum: ['outstanding'],
    }),
    c.group('CrmAccountingResource', {
      query: { account_id: resourceIds, is_open: true },
      by: ['currency', 'amountUnit', 'account_id'],
      sum: ['outstanding'],
      counts: { late: [{ field: 'dueOn', texts: ['', addDays(today, -1)], isRange: true }] },
    }),
  ])
  const balances = groups.map(({ by: [currency, amountUnit, account_id], count, sum, numbers, counts }) => ({
    account_id,
    currency,
    amountUnit,
    owed: sum.outstanding,
    invoices: count,
    unknown: count - numbers.outstanding,
    late: counts.late,
    reviewRequired: unreviewed.includes(account_id),
  }))
  const uninvoiced = (account_id: string) => ({
    account_id,
    invoices: 0,
    unknown: 0,
    late: 0,
    reviewRequired: unreviewed.includes(account_id),
  })
  /** What these say of themselves is less their credits already. */
  const netted = new Set<string>()
  for (const { id: account_id, ...said } of owing) {
    const invoiced = balances.filter(each => each.account_id === account_id)
    const [same] = invoiced
    if (!same) balances.push({ ...said, ...uninvoiced(account_id) })
    // It may also owe what stands on no invoice, such as an older balance. What it says in one currency is of all of them.
    else if (
      invoiced.length === 1 &&
      codeOfUnit(same) === codeOfUnit(said) &&
      compareDecimals(said.owed, same.owed) >= 0
    )
      same.owed = said.owed
    else continue
    netted.add(account_id)
  }
  const credits = notes.flatMap(({ by: [currency, amountUnit, account_id], sum }) => {
    // Some systems count what they owe below zero.
    const amount = sum.outstanding.replace(/^-/, '')
    return compareDecimals(amount, '0') && !netted.has(account_id) ? { account_id, currency, amountUnit, amount } : []
  })
  for (const { account_id, currency, amountUnit } of credits)
    balances.push({ currency, amountUnit, owed: '0', ...uninvoiced(account_id) })
  // Two accounting systems may call the same unit differently.
  return [...groupBy(balances, each => `${each.currency} ${codeOfUnit(each)}`).values()].map(same => {
    const { account_id: _, ...balance } = same.reduce((one, other) => ({
      ...one,
      owed: addDecimals([one.owed, other.owed]),
      invoices: one.invoices + other.invoices,
      unknown: one.unknown + other.unknown,
      late: one.late + other.late,
      reviewRequired: one.reviewRequired || other.reviewRequired,
    }))
    const paidOnline = sumUnbooked(unbooked, balance)
    const credited = sumUnbooked(credits, balance)
    return { ...balance, ...(paidOnline && { paidOnline }), ...(credited && { credited }) }
  })
}
