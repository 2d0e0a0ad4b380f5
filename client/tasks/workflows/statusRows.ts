import { mergeItems } from '#client/tasks/workflows/mergeItems.ts'
import { languages } from '#common/core/text/language.ts'
import { localizedStatusLabel } from '#common/tasks/statusLabels.ts'
import { type Status, statusKey, type StatusRecord } from '#common/tasks/statusVocabulary.ts'
import {
  CLOSED_STATUS_COLOR,
  createDefaultStatuses,
  DONE_STATUS_COLOR,
  effectiveListStatuses,
  type StatusScope as Scope,
} from '#common/tasks/statusWorkflow.ts'

// The statuses of one scope, as the editor holds them: always in the order of their groups, with the closed one last.

export const STATUS_GROUPS = [
  { id: 'not_started', label: 'Not started', color: '#6b7280' },
  { id: 'active', label: 'Active', color: '#6366f1' },
  { id: 'done', label: 'Done', color: DONE_STATUS_COLOR },
  { id: 'closed', label: 'Closed', color: CLOSED_STATUS_COLOR },
] as const
export type GroupId = (typeof STATUS_GROUPS)[number]['id']

export interface StatusRow extends StatusRecord {
  value: string
  name: string
  color: string
  group: GroupId
}

const groupWords: Record<GroupId, string[]> = {
  not_started: ['not_started', 'notstarted', 'open', 'todo', 'to_do', 'backlog'],
  active: ['active', 'in_progress', 'inprogress', 'working'],
  done: ['done', 'complete', 'resolved', 'finished'],
  closed: ['closed', 'completed', 'archived'],
}
const valueWords: Record<GroupId, string[]> = {
  closed: ['closed', 'completed', 'archived', 'cancelled', 'canceled'],
  done: ['done', 'complete', 'resolved', 'approved', 'finished'],
  not_started: ['open', 'todo', 'to_do', 'backlog', 'planned', 'idea', 'new'],
  active: ['active', 'in_progress', 'inprogress', 'working', 'review', 'checking', 'revising', 'blocked', 'stuck'],
}
const findGroup = (words: Record<GroupId, string[]>, word: string) =>
  STATUS_GROUPS.find(({ id }) => words[id].includes(word))?.id

/** In which group the editor shows a status: the one that it names, or else the one that its key or progress means. */
export function statusEditorGroup(status: StatusRecord): GroupId {
  const found =
    findGroup(groupWords, statusKey(status.group || status.category)) ??
    findGroup(valueWords, statusKey(status.value || status.name))
  if (found) return found
  const progress = status.progress === undefined ? NaN : Number(status.progress)
  if (progress >= 100) return 'done'
  return progress <= 0 ? 'not_started' : 'active'
}

function normalizeStatusRow(status: Status, at: number): StatusRow {
  const record = typeof status === 'object' && status ? status : { name: status }
  const group = statusEditorGroup(record)
  const name = record.name?.trim() || record.value || `Status ${at + 1}`
  return {
    ...record,
    group,
    name,
    value: statusKey(record.value || name) || `status_${at + 1}`,
    color: record.color || STATUS_GROUPS.find(({ id }) => id === group)!.color,
  }
}

const inGroupOrder = (rows: readonly StatusRow[]) =>
  STATUS_GROUPS.flatMap(({ id }) => rows.filter(({ group }) => group === id))

/** Active statuses are spread over the way between beginning and end. */
function positionProgress(group: GroupId, at: number, count: number) {
  if (group !== 'active') return group === 'not_started' ? 0 : 100
  return Math.min(Math.max(Math.round(((at + 1) / (count + 1)) * 100), 10), 90)
}

/** Each row as far as its place says. */
export const arrangeRows = (rows: readonly StatusRow[]) =>
  inGroupOrder(rows).map(row => {
    const group = rows.filter(other => other.group === row.group)
    return { ...row, progress: positionProgress(row.group, group.indexOf(row), group.length) }
  })

/** What the editor begins with. Of two statuses with one key the first counts, and one that closes tasks is always there. */
export function normalizeStatusRows(statuses: readonly Status[] | null | undefined) {
  const given = statuses?.length ? statuses : createDefaultStatuses()
  const rows = new Map<string, StatusRow>()
  for (const row of given.map(normalizeStatusRow)) if (!rows.has(row.value)) rows.set(row.value, row)
  const known = [...rows.values()]
  if (known.some(({ group }) => group === 'closed')) return arrangeRows(known)
  const name = 'Closed'
  const closed = { value: uniqueStatusValue(name, known), name, group: 'closed', color: CLOSED_STATUS_COLOR } as const
  return arrangeRows([...known, closed])
}

/** As the server keeps them. For which lists they are, it says itself. */
export const statusesForSave = (rows: readonly StatusRow[]): StatusRecord[] =>
  arrangeRows(rows).map((row, order) => ({ ...row, order }))

/** Two lists of statuses with the same signature are the same to people. */
export const statusListSignature = (statuses: readonly Status[]) =>
  JSON.stringify(
    normalizeStatusRows(statuses).map(({ name, value, color, icon, group }) => [name, value, color, icon || '', group]),
  )

const reading = {
  keyOf: ({ value }: StatusRow) => value,
  lookOf: ({ name, color, icon, group }: StatusRow) => JSON.stringify([name, color, icon || '', group]),
}

/** Joins what two people have done to the same rows. */
export const mergeStatusRows = (
  before: readonly StatusRow[],
  own: readonly StatusRow[],
  theirs: readonly StatusRow[],
) => arrangeRows(mergeItems(before, own, theirs, reading))

/** The key of a new status: tasks store it, so it stays whatever the status is called later. */
export function uniqueStatusValue(name: string, rows: readonly { value: string }[]) {
  const key = statusKey(name) || 'status'
  const isTaken = (value: string) => rows.some(row => row.value === value)
  if (!isTaken(key)) return key
  let number = 2
  while (isTaken(`${key}_${number}`)) number++
  return `${key}_${number}`
}

/** What somebody is typing: a new status, or another look for the one with this `value`. */
export interface StatusDraft {
  value?: string
  group: GroupId
  name: string
  color: string
  icon?: string | null
}

const labelsOf = (row: StatusRow) => languages.map(language => localizedStatusLabel(row, language))

/** Another status that people know by this name, in whichever language they read it: of two such ones nobody could tell which is meant. */
export function findNamesake(rows: readonly StatusRow[], { name, value }: Pick<StatusDraft, 'name' | 'value'>) {
  const key = statusKey(name)
  const isCalledSo = (row: StatusRow) => !!key && labelsOf(row).some(label => statusKey(label) === key)
  return rows.some(row => row.value === value && isCalledSo(row)) ? undefined : rows.find(isCalledSo)
}

/** The rows with what was typed, unless it has no name yet, or that of another one. */
export function applyDraft(rows: readonly StatusRow[], draft: StatusDraft | null) {
  const typedName = draft?.name.trim()
  if (!draft || !typedName || findNamesake(rows, draft)) return [...rows]
  const { value = uniqueStatusValue(typedName, rows), ...typed } = draft
  const row = rows.find(row => row.value === value)
  // The form shows the name as the person reads it.
  const name = row && labelsOf(row).includes(typedName) ? row.name : typedName
  // Its names in other languages are those of the old name.
  const { name_fa: _, name_tr: _1, label_fa: _2, label_tr: _3, ...renamed } = row ?? { value }
  const next = { ...(row?.name === name ? row : renamed), ...typed, name, value }
  return arrangeRows(row ? rows.map(each => (each === row ? next : each)) : [...rows, next])
}

interface Spot {
  droppableId: string
  index: number
}

/** Puts a status elsewhere, also into another group. The closed one stays where it is, and alone. */
export function moveStatusCard(rows: readonly StatusRow[], from: Spot, to: Spot | null) {
  if (!to || [from, to].some(({ droppableId }) => droppableId === 'closed')) return [...rows]
  const groups = Object.fromEntries(STATUS_GROUPS.map(({ id }) => [id, rows.filter(({ group }) => group === id)]))
  const [moved] = groups[from.droppableId]!.splice(from.index, 1)
  if (moved) groups[to.droppableId]!.splice(to.index, 0, { ...moved, group: to.droppableId as GroupId })
  return arrangeRows(Object.values(groups).flat())
}

/** Whose statuses these are. */
export interface StatusScope extends Omit<Scope, 'type'> {
  type: Scope['type'] | 'personal'
  space_id: string
}

/** The person's own list. */
export const PERSONAL_SCOPE: StatusScope = { type: 'personal', id: '', space_id: '' }

/** As a space keeps it, or the person for their own list. */
export interface StatusWorkflow {
  statuses?: StatusRecord[]
  status_workflow_revision?: number
}

/** Whether there is a level above, whose statuses the scope can go by. */
export const canInherit = ({ type }: StatusScope) => type === 'folder' || type === 'list'

const isOf = (scope: StatusScope) => (status: StatusRecord) =>
  status.scope_type === scope.type && status.scope_id === scope.id

export const hasOwnStatuses = ({ statuses = [] }: StatusWorkflow, scope: StatusScope) =>
  !canInherit(scope) || statuses.some(isOf(scope))

/** What a folder or a list goes by without statuses of its own. */
export const inheritedStatuses = ({ statuses = [] }: StatusWorkflow, scope: StatusScope) =>
  effectiveListStatuses(
    statuses.filter(status => !isOf(scope)(status)),
    scope.type === 'list' ? scope.id : null,
  )

export const statusesInScope = (space: StatusWorkflow, scope: StatusScope) =>
  canInherit(scope) && hasOwnStatuses(space, scope)
    ? space.statuses!.filter(isOf(scope))
    : inheritedStatuses(space, scope)
