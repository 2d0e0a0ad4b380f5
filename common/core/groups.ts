import { addDecimals, compareDecimals, type Decimal, divideDecimal, isDecimal } from '#common/core/decimals.ts'
import { groupBy } from '#common/core/groupBy.ts'
import type { Kind, RecordOf } from '#common/core/records.ts'
import type { Condition, Search } from '#common/core/search.ts'

/** What to add up, and of which records. */
export interface Grouping<Field extends string = string> extends Pick<
  Search<Field>,
  'query' | 'where' | 'text' | 'marks'
> {
  /**
   * A group for each value of up to three fields, or for each day of one that holds instants, where the clocks show this time
   * zone. What holds a list is in the group of each of its values. Without this, all are one group.
   */
  by?: readonly (Field | { day: Field; timeZone: string })[]
  /** Numbers, also those that are stored as text. Whatever else is there does not count. */
  sum?: readonly Field[]
  average?: readonly Field[]
  /** Of days and other texts these are the first and the last, if there are no numbers. */
  smallest?: readonly Field[]
  largest?: readonly Field[]
  /** How many of a group also meet all these conditions, by a name for each such number. */
  counts?: Readonly<Record<string, readonly Condition<Field>[]>>
  /** Only what names, in this field, one of the records that another search finds: the hours of certain tasks, for example. */
  of?: { field: Field; kind: Kind } & Pick<Search, 'query' | 'where' | 'text' | 'marks'>
  /** Only so many groups: those with the most records, which come first in any case. */
  limit?: number
}

export type GroupingOf<K extends Kind> = Grouping<keyof RecordOf<K> & string>

type Asked<
  Of extends Grouping,
  List extends 'sum' | 'average' | 'smallest' | 'largest',
> = Of[List] extends readonly (infer Field extends string)[] ? Field : never

type Added<Of extends Grouping> = Asked<Of, 'sum'> | Asked<Of, 'average'>

type Values<By> = By extends readonly unknown[] ? { -readonly [At in keyof By]: string } : []

/** The records that share some values, and what they come to. */
export interface Group<Of extends Grouping = Grouping> {
  /** These values, in the order of the question: "" for those that have none. */
  by: Values<Of['by']>
  count: number
  /** Of what was to be averaged too. */
  sum: Record<Added<Of>, Decimal>
  /** How many of the records have a number there. */
  numbers: Record<Added<Of>, number>
  /** Null where none has a value. `roundDecimal` shortens it. */
  average: Record<Asked<Of, 'average'>, Decimal | null>
  smallest: Record<Asked<Of, 'smallest'>, string | null>
  largest: Record<Asked<Of, 'largest'>, string | null>
  counts: Record<keyof NonNullable<Of['counts']> & string, number>
}

export const averageOf = (sum: Decimal, numbers: number) => (numbers ? divideDecimal(sum, numbers) : null)

/** Whichever comes first in order, or last: numbers before all else. */
function pick(one: string | null, other: string | null, isLast: boolean) {
  if (one === null || other === null) return one ?? other
  const [a, b] = [isDecimal(one), isDecimal(other)]
  if (a !== b) return a ? one : other
  const isAfter = a ? compareDecimals(one, other) > 0 : one > other
  return isAfter === isLast ? one : other
}

function joinTwo(one: Group, other: Group): Group {
  const join = <Value>(
    mine: Record<string, Value>,
    theirs: Record<string, Value>,
    how: (a: Value, b: Value) => Value,
  ) => Object.fromEntries(Object.entries(mine).map(([name, value]) => [name, how(value, theirs[name]!)]))
  const plus = (a: number, b: number) => a + b
  const sum = join(one.sum, other.sum, (a, b) => addDecimals([a, b]))
  const numbers = join(one.numbers, other.numbers, plus)
  return {
    by: one.by,
    count: one.count + other.count,
    sum,
    numbers,
    average: Object.fromEntries(Object.keys(one.average).map(name => [name, averageOf(sum[name]!, numbers[name]!)])),
    smallest: join(one.smallest, other.smallest, (a, b) => pick(a, b, false)),
    largest: join(one.largest, other.largest, (a, b) => pick(a, b, true)),
    counts: join(one.counts, other.counts, plus),
  }
}

/**
 * Makes fewer groups of many, in the order in which they come: of days the weeks or months of a calendar, for example, with
 * `([day]) => [monthStart(day)]` of `createCalendarPeriods`.
 */
export function joinGroups<Of extends Grouping>(
  groups: readonly Group<Of>[],
  toShared: (by: Group<Of>['by']) => Group<Of>['by'],
): Group<Of>[] {
  const shared = groups.map(group => ({ ...group, by: toShared(group.by) }))
  return [...groupBy(shared, ({ by }) => JSON.stringify(by))].map(
    ([, alike]) => (alike as Group[]).reduce(joinTwo) as Group<Of>,
  )
}
