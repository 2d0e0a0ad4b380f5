import type { Day } from '#common/core/days.ts'
import type { Decimal } from '#common/core/decimals.ts'
import type { Queries } from '#server/core/database/database.ts'

/** What somebody may know of: invoices of these connections, with one of these records. Nothing stands for all records. */
export interface Sight {
  workspace: string
  connections: readonly string[]
  records: readonly string[] | null
}

const valuesOf = ({ workspace, connections, records }: Sight) => [workspace, connections, records]
const ofLinks = `link.home = $1 and link.kind = 'CrmAccountingLink' and link.open`
const links = `select from record link where ${ofLinks} and link.series = invoice.id
  and ($3::text[] is null or link.parent = any($3))`
/** Each open invoice is there once, however many records link to it. */
const owed = `record invoice where invoice.home = $1 and invoice.kind = 'CrmAccountingResource' and invoice.open
  and invoice.parent = any($2) and exists (${links})`

// An index has these of all open invoices: to read the invoices themselves takes ten times as long.
const amount = `(invoice.listed->'#outstanding')::numeric`
const currency = `coalesce(invoice.listed->>'currency', '')`
const counted = `upper(coalesce(nullif(invoice.listed->>'amountUnit', ''), ${currency}))`
// Two accounting systems may call rials differently: see `codeOfUnit`.
const unit = `${currency} currency, case when ${counted} = 'RIAL' then 'IRR' else ${counted} end "amountUnit"`
const due = `invoice.listed->>'dueOn'`

/** What is owed in each currency and unit. */
export const sumOwed = ({ query }: Queries, sight: Sight) =>
  query<{ currency: string; amountUnit: string; outstanding: Decimal; invoices: number }>(
    `select ${unit}, coalesce(sum(${amount}), 0)::text outstanding, count(*)::int invoices
    from ${owed} group by 1, 2 order by 4 desc, 1, 2`,
    valuesOf(sight),
  )

interface Part {
  /** Only these invoices, and those of these records. */
  found?: { invoices: string[]; records: string[] }
  from: number
  limit: number
}

/** A deal says more than the quotation that belongs to it. */
const dealFirst = `(select doc->>'kind' <> 'DEAL' from record about where about.id = link.parent)`

/** Those that have been due for longest come first, each with its first deal, or else the first of its records. */
export const listOwed = ({ query }: Queries, sight: Sight, { found, from, limit }: Part) =>
  query<{ id: string; record_id: string }>(
    `select invoice.id, (${links.replace('select', 'select parent')} order by ${dealFirst}, created, id limit 1) record_id
    from ${owed} and ($4::text[] is null or invoice.id in (
      select unnest($4) union all select link.series from record link where ${ofLinks} and link.parent = any($5)))
    order by ${due} collate "C" nulls last, invoice.id limit $6 offset $7`,
    [...valuesOf(sight), found?.invoices ?? null, found?.records ?? [], limit, from],
  )

/** Those for which somebody has paid online, whether accounting knows of it yet or not. */
export const listPaidOnline = ({ query }: Queries, sight: Sight) =>
  query<{ id: string }>(
    `select invoice.id from ${owed} and invoice.id = any(array(select doc->>'resourceId' from record
      where home = $1 and kind = 'PaymentOrder' and doc->>'state' = 'PAID'))`,
    valuesOf(sight),
  )

interface OwedAccount {
  account: string
  currency: string
  amountUnit: string
  outstanding: Decimal
  overdue: Decimal
  missing: number
  oldest: string
  /** Of all accounts. */
  count: number
}

/** The accounts that owe most. */
export const groupOwed = ({ query }: Queries, sight: Sight, today: Day, limit: number) =>
  query<OwedAccount>(
    `select invoice.series account, ${unit}, coalesce(sum(${amount}), 0)::text outstanding,
      coalesce(sum(${amount}) filter (where ${due} < $4), 0)::text overdue,
      (count(*) filter (where ${due} is null))::int missing, min(invoice.listed->>'asOf') oldest, (count(*) over ())::int count
    from ${owed} and invoice.series is not null group by 1, 2, 3 order by sum(${amount}) desc nulls last, 1 limit $5`,
    [...valuesOf(sight), today, limit],
  )
