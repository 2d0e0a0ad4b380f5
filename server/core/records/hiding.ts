import { fieldHidden } from '#server/core/errors.ts'
import type { Caller } from '#server/core/reach/callers.ts'
import type { Doc, Kinds, RecordKind } from '#server/core/records/kinds.ts'

interface Shown {
  home: string | null
  doc: Doc
}

/** Hears of the documents that somebody gets who may see more of them than the person for whom they work. */
export type HandOut = (kind: RecordKind, rows: readonly Shown[]) => void

/** Takes out of these documents what the person does not see who reads them, and who may be somebody else in each workspace. */
export function showTo(
  kinds: Kinds,
  callers: readonly Caller[],
  kind: RecordKind,
  rows: readonly Shown[],
  handOut?: HandOut,
) {
  // Without a value a field goes out to nobody, and takes no time: after "delete", V8 is five times as slow with the document.
  if (kind.hides || kind.withheldFields.length)
    for (const { doc, home } of rows)
      for (const field of kind.unseenOf(doc, callers, home)) if (field in doc) doc[field] = undefined
  handOut?.(kind, rows)
  if (kind.name !== 'TrashItem') return
  for (const { doc, home } of rows) {
    const { original_entity, original_data } = doc as { original_entity: string; original_data?: Doc }
    const original = kinds.find(original_entity)
    if (original && original_data) showTo(kinds, callers, original, [{ home, doc: original_data }], handOut)
  }
}

/** The fields by which this person finds nothing. In the trash, whole documents stand in a single one. */
const closedTo = (kinds: Kinds, kind: RecordKind, caller: Caller) =>
  kind.name === 'TrashItem' && kinds.all().some(each => each.hiddenFrom(caller).length)
    ? ['original_data']
    : kind.hiddenFrom(caller)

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
    series: hiding.every(caller => caller === callers[0]) ? kind.series : undefined,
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
