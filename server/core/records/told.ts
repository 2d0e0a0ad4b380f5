import type { Changed } from '#common/core/history.ts'
import type { Notice } from '#common/core/live.ts'
import type { Belonging } from '#server/core/records/belonging.ts'
import type { WholeRow } from '#server/core/records/reader.ts'

/** What those hear of a record who may read it. */
export type Told = Pick<WholeRow, 'id' | 'revision' | 'parent' | keyof Belonging> & {
  kind: string
  series?: string | null
  changed?: Changed
  isOnlyReached?: boolean
  isBeside?: boolean
  isRestored?: boolean
}
export const toldColumns = [
  'id',
  'kind',
  'revision',
  'parent',
  'home',
  'partner',
  'people',
  'place',
  'readers',
  'circle',
  'series',
]
  .map(column => `record.${column}`)
  .join()

/** The record $1 and all that lies in it. */
export const inside = `with recursive inside as (
  select id from record where id = $1 union select record.id from inside join record on parent = inside.id
)`

/** Writes that go out side by side, and that lists show in this order: each is later than the one before. */
export interface Order {
  last: number
}

/** The instant of a write, later than that of the one before. */
export const later = (revision: string, order: Order = { last: 0 }) =>
  new Date((order.last = Math.max(Date.now(), Date.parse(revision) + 1, order.last + 1))).toISOString()

export type Tell = (
  action: Notice['action'],
  told: Told,
  earlier?: Belonging & Pick<Told, 'parent' | 'series'>,
  movesPlace?: boolean,
) => void
