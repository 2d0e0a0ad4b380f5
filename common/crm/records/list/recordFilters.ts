import { betweenDays, type DaysOf } from '#common/core/betweenDays.ts'
import { addDays, type Day, isRealDay } from '#common/core/days.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { Condition, SearchOf } from '#common/core/search.ts'
import { isOwnName } from '#common/crm/properties/ownField.ts'
import { type CrmField, type FieldName, isDayField, isSorted, namesOf } from '#common/crm/records/fields.ts'
import type { CrmRecordKind } from '#common/crm/records/records.ts'

/** When deals are expected to close. What that means in days depends on the day, and on the calendar. */
export const CLOSING_PERIODS = ['OVERDUE', 'THIS_WEEK', 'THIS_MONTH', 'NEXT_MONTH'] as const
export type ClosingPeriod = (typeof CLOSING_PERIODS)[number]

/** The fields by whose values lists are narrowed. */
export const FILTER_FIELDS = namesOf('filter')

/** Which records of a kind somebody wants to see. Each can be missing. */
export interface RecordFilters extends Partial<Record<FieldName<CrmRecordKind, 'filter'>, string>> {
  /** Of a field that the workspace has defined itself: the mark of one of its options. */
  [own: `own_${string}`]: string | undefined
  /** An address, or whoever looks. */
  owner?: 'ME' | (string & {})
  closing?: ClosingPeriod
  /** Those in the archive instead of the others. Segments ask for them beside the others. */
  archived?: boolean
}

/** By these an address can narrow a list: `/CRM?section=deals&closing=OVERDUE`. */
const named = ['owner', 'closing', ...FILTER_FIELDS] as const satisfies (keyof RecordFilters)[]

/** What somebody looks for beside those filters. No saved view holds it. */
export interface RecordSearch {
  /** Words of their titles. */
  text: string
  customer_id?: string
  /** Those to which a figure is limited that has led here. */
  days?: DaysOf<'created_date' | 'expected_close'>
  /** Those that figures count: see `isCounted`. */
  counted?: boolean
}

export function readAddress(address: { get: (name: string) => string | null }) {
  const read = (name: string) => address.get(name) || undefined
  const readDay = (name: string) => [read(name)].find(day => day && isRealDay(day))
  const filters: RecordFilters = {
    ...Object.fromEntries(named.flatMap(name => (read(name) ? [[name, read(name)]] : []))),
    ...(read('archived') && { archived: true }),
  }
  const [from, until] = [readDay('from'), readDay('until')]
  const dateField = read('dateField') === 'expected_close' ? 'expected_close' : 'created_date'
  const search: RecordSearch = {
    text: '',
    customer_id: read('customer_id'),
    ...((from || until) && { days: { dateField, from, until } }),
    ...(read('counted') && { counted: true }),
  }
  // `all`: whatever somebody has limited the list to before.
  return read('all') || Object.keys(filters).length || search.customer_id || search.days || search.counted
    ? { filters, search }
    : undefined
}

/** The fields that these filters ask for. Whoever does not see one of them gets nothing by it. */
export const fieldsAsked = ({ owner, closing, archived, ...others }: RecordFilters, days?: RecordSearch['days']) =>
  Object.entries({
    ...others,
    owner_email: owner,
    expected_close: closing ?? days?.dateField === 'expected_close',
    archived_at: archived,
  }).flatMap(([field, isAsked]) => (isAsked ? field : []))

export interface RecordSort {
  /** The `column` of a field. */
  field: string
  direction: 'asc' | 'desc'
}

/** Sorts by one of these fields. If that is gone by which somebody has sorted, what was changed last stands on top. */
export function recordOrder(
  fields: readonly CrmField[],
  { field, direction }: RecordSort,
): Pick<SearchOf<'CrmRecord'>, 'sort' | 'order'> {
  const found = fields.find(each => each.column === field && isSorted(each))
  if (!found) return { sort: '-updated_date' }
  const name = found.name as keyof RecordOf<'CrmRecord'>
  return {
    sort: direction === 'asc' ? name : `-${name}`,
    ...((found.type === 'day' || found.type === 'money') && { order: 'missing last' }),
  }
}

/** Records of one kind that somebody looks for. */
export interface WantedRecords {
  kind: CrmRecordKind
  filters: RecordFilters
  /** The first and the last day of `closing`. The first is empty where all before the last count. */
  days?: readonly [first: string, last: Day]
  /** Words of their titles. */
  text?: string
  /** All profiles of a customer. */
  customer_id?: string[]
  /** Days begin at different times in different places. */
  within?: RecordSearch['days'] & { timeZone: string }
  counted?: boolean
}

type RecordCondition = Condition<keyof RecordOf<'CrmRecord'>>

/** What is archived counts no more, but a deal that was won was won, as in targets and forecasts. */
export const isCounted: RecordCondition = { field: ['archived_at', 'status'], texts: ['', 'WON'] }
export const ownedBy = (email: string): RecordCondition => ({ field: 'owner_email', texts: [email] })
/** Open deals whose day to close has passed. */
export const overdueOn = (today: Day): RecordCondition[] => closingWithin(['', addDays(today, -1)])
function closingWithin(days: readonly [string, string]): RecordCondition[] {
  const isWithin: RecordCondition = { field: 'expected_close', texts: [...days], isRange: true }
  return days[0] ? [isWithin] : [isWithin, { field: 'status', texts: ['OPEN'] }]
}

/** The search that finds them. `chosen` holds what the tabs above a list change: whose they are, and when they close. */
export function searchForRecords(wanted: WantedRecords, email: string) {
  const { kind, filters, days, text, customer_id, within, counted } = wanted
  const { owner, closing, archived, ...rest } = filters
  const [own, others] = [true, false].map(isOwn =>
    Object.fromEntries(Object.entries(rest).filter(([name]) => isOwnName(name) === isOwn)),
  )
  const marks = Object.values(own!).flatMap(mark => (mark ? { texts: [mark] } : []))
  const search = {
    query: { kind, customer_id, ...others, ...(!archived && !counted && { archived_at: null }) },
    where: [
      ...(archived ? [{ field: 'archived_at', texts: [''], isNot: true } satisfies RecordCondition] : []),
      ...(counted && !archived ? [isCounted] : []),
      ...(within ? betweenDays(within, isDayField(kind, within.dateField) ? undefined : within.timeZone) : []),
    ],
    text: text || undefined,
    ...(marks.length && { marks }),
  }
  const chosen = [
    ...(owner ? [ownedBy(owner === 'ME' ? email : owner)] : []),
    ...(closing && days ? closingWithin(days) : []),
  ]
  return { search, chosen }
}
