import type { InputOf } from '#common/core/functions.ts'
import { groupBy } from '#common/core/groupBy.ts'
import { closedFields } from '#common/crm/governance/fieldAccess.ts'
import type { countRecords as asked, RecordFigures } from '#common/crm/records/list/functions.ts'
import { overdueOn, ownedBy, searchForRecords } from '#common/crm/records/list/recordFilters.ts'
import type { Reading } from '#server/core/feature.ts'
import { findUncounted } from '#server/crm/records/shared/findReplaced.ts'

/** One look at the records answers for the headings of a list, the columns of a board and the tabs above both. */
export async function countRecords({ today, ...wanted }: InputOf<typeof asked>, c: Reading): Promise<RecordFigures> {
  const { email, permissions } = c.caller
  const hidden = closedFields(permissions, 'read')
  const { search, chosen } = searchForRecords(wanted, email)
  const isDeal = wanted.kind === 'DEAL'
  const hasAmounts = (isDeal || wanted.kind === 'QUOTE') && !hidden.includes('amount')
  const hasDays = isDeal && !hidden.includes('expected_close')
  const place = isDeal ? ('stage_id' as const) : ('status' as const)
  const every = {
    by: hasAmounts ? [place, 'currency' as const] : [place],
    sum: hasAmounts ? ['amount' as const] : [],
    counts: { mine: [ownedBy(email)], ...(hasDays && { overdue: overdueOn(today) }) },
  }
  // Those quotations are counted, but what they come to is not agreed any more, or never will be.
  const replaced = hasAmounts && !isDeal ? await findUncounted(c) : []
  const isAgreed = { field: 'id' as const, texts: replaced, isNot: true }
  type Part = typeof every & { where?: typeof chosen }
  const parts: { all: Part; [other: string]: Part } = {
    all: every,
    ...(chosen.length && { found: { ...every, where: chosen } }),
    ...(replaced.length && { summed: { ...every, where: [...chosen, isAgreed] } }),
  }
  const { all, found = all, summed = found } = await c.groups('CrmRecord', search, parts)
  const countOf = (parts: readonly { count: number }[]) => parts.reduce((sum, { count }) => sum + count, 0)
  const byCurrency = groupBy(found, ({ by }) => by[1] ?? '')
  // In one order for all stages: whoever compares their sums compares the same currency.
  const currencies = [...byCurrency]
    .toSorted(([, one], [, other]) => countOf(other) - countOf(one))
    .map(([currency]) => currency)
  const groups = [...groupBy(found, ({ by }) => by[0] ?? '')].map(([value, parts]) => ({
    value,
    count: countOf(parts),
    sums: summed
      .filter(({ by }) => (by[0] ?? '') === value)
      .flatMap(({ by: [, currency], sum }) => (currency ? [{ currency, sum: sum.amount! }] : []))
      .toSorted((one, other) => currencies.indexOf(one.currency) - currencies.indexOf(other.currency)),
  }))
  const total = (part: (group: (typeof all)[number]) => number | undefined) =>
    all.reduce((sum, group) => sum + (part(group) ?? 0), 0)
  return {
    groups,
    all: total(({ count }) => count),
    mine: total(({ counts }) => counts.mine),
    overdue: total(({ counts }) => counts.overdue),
  }
}
