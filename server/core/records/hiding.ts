import { groupBy } from '#common/core/groupBy.ts'
import type { Queries } from '#server/core/database/database.ts'
import { fieldHidden } from '#server/core/errors.ts'
import type { Caller } from '#server/core/reach/callers.ts'
import { allSeenSql, findUnseen, isFromOutside, valuesOf } from '#server/core/records/fieldValues.ts'
import { type Doc, type Kinds, OPEN_WORDS, type RecordKind, TITLE_WORDS } from '#server/core/records/kinds.ts'

export interface Shown {
  home: string | null
  place?: string | null
  doc: Doc
}

/** Hears of the documents that somebody gets who may see more of them than the person for whom they work. */
export type HandOut = (kind: RecordKind, rows: readonly Shown[], readers?: readonly Caller[]) => void

/** Takes out of these documents what the person does not see who reads them, and who may be somebody else in each workspace. */
export async function showTo(
  kinds: Kinds,
  callers: readonly Caller[],
  kind: RecordKind,
  rows: readonly Shown[],
  queries: Queries,
  handOut?: HandOut,
) {
  // Without a value a field goes out to nobody, and takes no time: after "delete", V8 is five times as slow with the document.
  if (kind.hides || kind.withheldFields.length)
    for (const { doc, home } of rows)
      for (const field of kind.unseenOf(doc, callers, home)) if (field in doc) doc[field] = undefined
  if (kind.valueFields.length && callers.some(isFromOutside))
    for (const [values, names] of await findUnseen(callers, valuesOf(kind, rows), queries))
      for (const name of names) delete values[name]
  handOut?.(kind, rows, callers)
  if (kind.name !== 'TrashItem') return
  for (const [name, items] of groupBy(rows, ({ doc }) => String(doc.original_entity))) {
    const original = kinds.find(name)
    const docs = items.flatMap(({ home, doc }) => (doc.original_data ? { home, doc: doc.original_data as Doc } : []))
    if (original) await showTo(kinds, callers, original, docs, queries, handOut)
  }
}

/**
 * The condition that the words of a search stand in what this person sees of a record, or it would tell them the rest. Nothing for those
 * who see all.
 */
export function seenWordsSql(
  kind: RecordKind,
  caller: Caller,
  bind: (value: unknown) => string,
  standIn: (held: string) => string[],
) {
  if (kind.hiddenFrom(caller).length) return standIn(TITLE_WORDS).join(' and ')
  const isAllSeen = allSeenSql(kind, caller, bind)
  return isAllSeen && `(${standIn(OPEN_WORDS).join(' and ')} or ${isAllSeen})`
}

/** The fields by which this person finds nothing. In the trash, whole documents stand in a single one. */
const closedTo = (kinds: Kinds, kind: RecordKind, caller: Caller) =>
  kind.name === 'TrashItem' && kinds.all().some(each => each.hiddenFrom(caller).length)
    ? ['original_data']
    : [...kind.hiddenFrom(caller), ...(isFromOutside(caller) ? kind.valueFields : [])]

/**
 * A kind as these people search it. By a field that is hidden from the first of them, who asks, there is no search. From another it
 * is hidden as from the partner of a workspace: in what lies there it counts as missing. `isRead`: it does so for everybody.
 */
export function searchedBy(
  kinds: Kinds,
  kind: RecordKind,
  callers: readonly Caller[],
  bind: (value: unknown) => string,
  isRead = false,
): RecordKind {
  const hiding = callers.filter(caller => closedTo(kinds, kind, caller).length)
  if (!hiding.length) return kind
  const refused = isRead ? [] : closedTo(kinds, kind, callers[0]!)
  const homesHiding = (field: string) =>
    hiding.flatMap(caller => (closedTo(kinds, kind, caller).includes(field) ? caller.workspace : []))
  const sources = new Map<string, string>()
  return {
    ...kind,
    // Beside a series, columns hold copies of some fields.
    series: hiding.every(caller => caller === callers[0] || !kind.hiddenFrom(caller).length) ? kind.series : undefined,
    columnOf(field) {
      if (refused.includes(field)) throw fieldHidden()
      const column = kind.columnOf(field)
      return homesHiding(field).length ? undefined : column
    },
    sourceOf(field) {
      if (refused.includes(field)) throw fieldHidden()
      const homes = homesHiding(field)
      if (!homes.length) return kind.sourceOf(field)
      const known = sources.get(field) ?? `(case when home = any(${bind(homes)}::text[]) then '{}'::jsonb else doc end)`
      sources.set(field, known)
      return known
    },
  }
}
