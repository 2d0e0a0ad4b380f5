import { groupBy } from '#common/core/groupBy.ts'
import {
  type Status,
  type StatusGroup,
  statusGroupOf,
  statusKey,
  type StatusRecord,
} from '#common/tasks/statusVocabulary.ts'

// A space keeps the statuses of all its lists together. Some are for every list, others for those in `list_ids` alone.

export const DONE_STATUS_COLOR = '#22845a'
export const CLOSED_STATUS_COLOR = '#475569'

interface DefaultStatus {
  value: string
  name: string
  group: StatusGroup
  color: string
  progress: number
  order: number
}

/** Where nobody has chosen any. New tasks begin with the first. */
export const DEFAULT_TASK_STATUSES: readonly Readonly<DefaultStatus>[] = [
  { value: 'todo', name: 'To Do', group: 'not_started', color: '#6b7280', progress: 0, order: 0 },
  { value: 'in_progress', name: 'In Progress', group: 'active', color: '#2f6fc4', progress: 33, order: 1 },
  { value: 'review', name: 'Review', group: 'active', color: '#7a5cc8', progress: 67, order: 2 },
  { value: 'done', name: 'Done', group: 'done', color: DONE_STATUS_COLOR, progress: 100, order: 3 },
]

export const createDefaultStatuses = (): StatusRecord[] => DEFAULT_TASK_STATUSES.map(status => ({ ...status }))

const numberIn = (value: unknown) => {
  const number = value === null || value === undefined || value === '' ? NaN : Number(value)
  return Number.isFinite(number) ? number : undefined
}

const last = Number.MAX_SAFE_INTEGER

/** As the workflow has them. What has no place in it comes last. */
export const compareStatusOrder = (one: StatusRecord, other: StatusRecord) =>
  (numberIn(one.order) ?? last) - (numberIn(other.order) ?? last)

/** How far a task with this status is, for sorting. What does not say so comes last. */
export function statusProgressRank(status: Status) {
  const record = status && typeof status === 'object' ? status : { value: status }
  const progress = numberIn(record.progress)
  if (progress !== undefined) return Math.min(Math.max(progress, 0), 100)
  const isFinished = [statusGroupOf(record), statusKey(record.value || record.status || record.name)].some(word =>
    ['done', 'closed'].includes(word),
  )
  return isFinished ? 100 : (numberIn(record.order) ?? last)
}

/** The lists that a status is for, or null if it is for all that have none of their own. */
export const statusListIds = ({ list_ids, listIds }: StatusRecord) => {
  const ids = list_ids ?? listIds
  return Array.isArray(ids) ? ids : null
}

const keyOf = ({ value, name, label }: StatusRecord) => statusKey(value || name || label)
const isClosed = (status: StatusRecord) =>
  statusGroupOf(status) === 'closed' || ['closed', 'completed'].includes(keyOf(status))
const scopeOf = ({ scope_type, scopeType, scope_id, scopeId }: StatusRecord) => ({
  type: (scope_type || scopeType || '').toLowerCase(),
  id: scope_id || scopeId || '',
})

/** A closed status for no list in particular goes with the statuses of any, unless it is that of a folder without lists. */
const isClosedForAll = (status: StatusRecord) =>
  statusListIds(status)?.length === 0 && isClosed(status) && scopeOf(status).type !== 'folder'

interface ListOptions {
  /** Whether closed statuses for no list in particular go along. */
  includeClosed?: boolean
}

export function statusAppliesToList(status: StatusRecord, listId: string, { includeClosed = true }: ListOptions = {}) {
  const ids = statusListIds(status)
  return !ids || (includeClosed && isClosedForAll(status)) || (!!listId && ids.includes(listId))
}

const specificityOf = ({ scope_type, scopeType }: StatusRecord) =>
  ({ list: 3, folder: 2 })[(scope_type || scopeType || '').toLowerCase()] ?? 1

/** The statuses of one list: its own, or else its folder's, or else those for every list. Without a list the last. */
export function statusesForList<S extends StatusRecord>(
  statuses: readonly S[],
  listId?: string | null,
  { includeClosed = true }: ListOptions = {},
) {
  const own = statuses.filter(status => listId && statusListIds(status)?.includes(listId))
  const closest = Math.max(...own.map(specificityOf))
  const chosen = own.filter(status => specificityOf(status) === closest)
  const closed = includeClosed && listId ? statuses.filter(isClosedForAll) : []
  if (chosen.length) {
    if (!chosen.some(isClosed)) chosen.push(...closed)
  } else chosen.push(...statuses.filter(status => !statusListIds(status) || closed.includes(status)))
  const seen = new Set([''])
  return chosen.filter(status => !seen.has(keyOf(status)) && seen.add(keyOf(status)))
}

/** The same, but never without a status that a task can begin with. */
export function effectiveListStatuses(
  statuses: readonly Status[] | null | undefined,
  listId?: string | null,
): StatusRecord[] {
  const records = (statuses ?? [])
    .map(status => (typeof status === 'string' ? { name: status, value: status } : (status ?? {})))
    .filter(keyOf)
  const found = statusesForList(records, listId)
  if (!found.length) return createDefaultStatuses()
  const isLeftOver = (status: StatusRecord) =>
    !statusListIds(status)?.length && (statusGroupOf(status) === 'closed' || keyOf(status) === 'closed')
  if (found.every(isLeftOver) && records.some(status => statusListIds(status)?.length))
    return [...createDefaultStatuses().filter(({ group }) => group !== 'closed'), ...found]
  return found
}

/**
 * What places have, each once, in the order in which it comes. Where they call the same thing differently, it is called as in most of
 * them.
 */
export const oncePerStatus = <S>(all: readonly S[], valueOf: (status: S) => string, nameOf: (status: S) => string) =>
  [...groupBy(all, valueOf).values()].map(alike => {
    const named = [...groupBy(alike, nameOf).values()]
    return named.reduce((most, each) => (each.length > most.length ? each : most))[0]!
  })

/** What an editor for these lists shows, or the one for the whole space if there are none. */
export const narrowStatusesToLists = <S extends StatusRecord>(statuses: readonly S[], listIds: string[]) =>
  statuses.filter(status => statusListIds(status)?.some(id => listIds.includes(id)) ?? true)

/** Whose settings give lists their statuses. */
export interface StatusScope {
  type: 'space' | 'folder' | 'list'
  id: string
}

const without = <S extends StatusRecord>(status: S, ...fields: (keyof StatusRecord)[]) =>
  Object.fromEntries(Object.entries(status).filter(([field]) => !fields.includes(field as keyof StatusRecord))) as S

const withoutScope = <S extends StatusRecord>(status: S) =>
  without(status, 'list_ids', 'listIds', 'scope_type', 'scopeType', 'scope_id', 'scopeId')

/** The status without these lists, or nothing if it is for no other. */
function withoutLists<S extends StatusRecord>(status: S, listIds: string[]): S[] {
  const list_ids = (statusListIds(status) ?? []).filter(id => !listIds.includes(id))
  return list_ids.length ? [{ ...without(status, 'listIds'), list_ids }] : []
}

/** All statuses of a space after these lists were given `own` ones. Without lists `own` are those for every list. */
export function scopeStatusesToLists<S extends StatusRecord>(
  statuses: readonly S[],
  own: readonly S[],
  listIds: string[],
  scope?: StatusScope,
): S[] {
  if (!listIds.length) return [...own.map(withoutScope), ...statuses.filter(statusListIds)]
  const isReplaced = (status: S) => {
    const { type, id } = scopeOf(status)
    if (!statusListIds(status)?.length) return false
    if (scope?.type === 'list' && type && type !== 'list') return false
    if (scope?.type === 'folder' && (!type || type === 'list')) return false
    return !(type === scope?.type && id && scope.id && id !== scope.id)
  }
  return [
    ...statuses.flatMap(status => (isReplaced(status) ? withoutLists(status, listIds) : [status])),
    ...own.map(status => ({
      ...withoutScope(status),
      list_ids: listIds,
      ...(scope && { scope_type: scope.type, scope_id: scope.id }),
    })),
  ]
}

/** All statuses of a space after these lists gave up those that the scope had given them. */
export function unscopeStatusesFromLists<S extends StatusRecord>(
  statuses: readonly S[],
  listIds: string[],
  scope: StatusScope,
): S[] {
  const isConcerned = (status: S) => {
    const { type, id } = scopeOf(status)
    if (type === scope.type && id === scope.id) return true
    return scope.type === 'list' && !type && !!statusListIds(status)?.some(list => listIds.includes(list))
  }
  if (!listIds.length) return [...statuses]
  return statuses.flatMap(status => (isConcerned(status) ? withoutLists(status, listIds) : [status]))
}

/** Those that a space, a folder or a list has given itself. */
export const ownStatuses = <S extends StatusRecord>(statuses: readonly S[] = [], { type, id }: StatusScope) =>
  statuses.filter(status => {
    const scope = scopeOf(status)
    return type === 'space' ? !statusListIds(status) : scope.type === type && scope.id === id
  })

/**
 * All statuses of a space after a list has come to lie in a folder, or left one: it goes by those of its folder. A folder without lists
 * keeps its own for the next.
 */
export const followFolder = <S extends StatusRecord>(
  statuses: readonly S[] = [],
  { id, folder_id }: { id: string; folder_id?: string | null },
): S[] =>
  statuses.map(status => {
    const scope = scopeOf(status)
    const lists = statusListIds(status) ?? []
    if (scope.type !== 'folder' || (scope.id === folder_id) === lists.includes(id)) return status
    const list_ids = scope.id === folder_id ? [...lists, id] : lists.filter(list => list !== id)
    return { ...without(status, 'listIds'), list_ids }
  })

/** What a task stores for the wanted status, or for the first if there is no such status. */
export function resolveStatusValue(
  statuses?: readonly StatusRecord[] | { statuses?: readonly StatusRecord[] | null } | null,
  wanted?: Status,
): string {
  const given = statuses && 'statuses' in statuses ? statuses.statuses : (statuses as readonly StatusRecord[] | null)
  const usable = (Array.isArray(given) ? given : DEFAULT_TASK_STATUSES).filter(status => status.value?.trim())
  const inOrder = usable
    .map((status, at) => ({ status, place: numberIn(status.order) ?? at }))
    .toSorted((one, other) => one.place - other.place)
    .map(({ status }) => status)
  const key = keyOf(wanted && typeof wanted === 'object' ? wanted : { value: wanted })
  const found = inOrder.find(({ value, name, label }) => key && [value, name || label].map(statusKey).includes(key))
  return (found ?? inOrder[0] ?? DEFAULT_TASK_STATUSES[0])!.value!
}

/** A field that a record may have or not: a workflow that a server sends without it keeps what it had. */
type Read<Value> = { present: true; value: Value } | { present: false }

export function readStatusWorkflowRevision(record: unknown): Read<number> {
  const own = (record ?? {}) as { status_workflow_revision?: unknown; statusWorkflowRevision?: unknown }
  const value = Number('status_workflow_revision' in own ? own.status_workflow_revision : own.statusWorkflowRevision)
  return Number.isSafeInteger(value) && value >= 0 ? { present: true, value } : { present: false }
}

export function readStatusTemplateId(record: unknown): Read<string | null> {
  const { status_template_id: value } = (record ?? {}) as { status_template_id?: string | null }
  return value === undefined ? { present: false } : { present: true, value }
}
