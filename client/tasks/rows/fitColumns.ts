import { TASK_VIEW_FIELDS } from '#common/tasks/viewPreferences.ts'

const weights = new Map(TASK_VIEW_FIELDS.map(({ id, weight }) => [id, weight]))
const weightOf = (id: string) => weights.get(id) ?? 1.4

/** What gives way in a narrow window, in this order: first what ring, heading and open task say too. Who and when stay. */
const leaving = [
  'status',
  'comments',
  'files',
  'custom',
  'type',
  'task_number',
  'created',
  'tags',
  'updated',
  'priority',
]
const LEAST_PIXELS = 74

/** Those of the columns that have room, with the name of the task as the first of them. */
export function fitColumns(fields: readonly string[], width: number): string[] {
  const total = fields.reduce((sum, id) => sum + weightOf(id), 0)
  if (width / total >= LEAST_PIXELS) return [...fields]
  const kinds = fields.map(id => id.replace(/:.*/, ''))
  const next = leaving.find(kind => kinds.includes(kind))
  return next ? fitColumns(fields.toSpliced(kinds.lastIndexOf(next), 1), width) : [...fields]
}

/** The same as tracks of a grid. */
export const columnTracks = (columns: readonly string[]) => columns.map(id => `minmax(0, ${weightOf(id)}fr)`).join(' ')
