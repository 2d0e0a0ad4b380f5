import type { Notice } from '#common/core/live.ts'
import type { Change } from '#server/core/live/events.ts'

type Within = Notice['within']

/** What any of them lies in. Missing if that can not be said of one. */
function joinWithin(all: Within[]): Within {
  const joined: Record<string, Set<string>> = {}
  for (const within of all) {
    if (!within) return
    for (const [field, ids] of Object.entries(within)) for (const id of ids) (joined[field] ??= new Set()).add(id)
  }
  return Object.fromEntries(Object.entries(joined).map(([field, ids]) => [field, [...ids]]))
}

function join(alike: Change[]): Change {
  const [first] = alike as [Change]
  const [id, ...others] = new Set(alike.map(change => change.id))
  return {
    ...first,
    id: id!,
    ...(others.length && { others }),
    revision: alike
      .map(({ revision }) => revision)
      .toSorted()
      .at(-1)!,
    within: joinWithin(alike.map(({ within }) => within)),
    before: { ...first.before, within: joinWithin(alike.map(({ before }) => before.within)) },
  }
}

/**
 * Makes one change of all that happen in a transaction to records of a kind, as far as the same people hear of them. What
 * decides who reaches what stays by itself.
 */
export function joinAlike(changes: Change[]) {
  if (changes.length < 2) return changes
  let groups = new Map<unknown, Change[]>()
  const all: Change[][] = []
  let gone = new Map<string, boolean>()
  for (const change of changes) {
    const { id, revision: _revision, within: _within, before, ...told } = change
    const { within: _earlier, ...was } = before
    // What is deleted and then comes back must not be told in the other order.
    const isGone = told.action === 'deleted'
    if (isGone !== (gone.get(id) ?? isGone)) {
      groups = new Map()
      gone = new Map()
    }
    gone.set(id, isGone)
    const key = told.changesAccess ? change : JSON.stringify([told, was])
    const alike = groups.get(key) ?? []
    if (alike.push(change) > 1) continue
    groups.set(key, alike)
    all.push(alike)
  }
  return all.map(alike => (alike.length > 1 ? join(alike) : alike[0]!))
}

/** How many records some notices name. */
export const countNamed = (notices: readonly Notice[]) =>
  notices.reduce((sum, { others }) => sum + 1 + (others?.length ?? 0), 0)
