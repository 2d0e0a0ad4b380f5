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
  'sprint',
  'task_number',
  'created',
  'tags',
  'updated',
  'priority',
]
const LEAST_PIXELS = 74

/** For what stands beside the name. */
const CAPTION_WEIGHT = 1.6
const weightIn = (id: string, hasCaptions: boolean) =>
  weightOf(id) + (hasCaptions && id === 'name' ? CAPTION_WEIGHT : 0)

/** Those of the columns that have room, with the name of the task as the first of them. */
export function fitColumns(fields: readonly string[], width: number, hasCaptions = false): string[] {
  const total = fields.reduce((sum, id) => sum + weightIn(id, hasCaptions), 0)
  if (width / total >= LEAST_PIXELS) return [...fields]
  const kinds = fields.map(id => id.replace(/:.*/, ''))
  const next = leaving.find(kind => kinds.includes(kind))
  return next ? fitColumns(fields.toSpliced(kinds.lastIndexOf(next), 1), width, hasCaptions) : [...fields]
}

/** A reference that is cut off says nothing, and a day something else. */
const least: Record<string, string | undefined> = {
  task_number: 'calc(108px * var(--rd-scale-factor))',
  due: 'calc(80px * var(--rd-scale-factor))',
}
const leastOf = (id: string) => least[id] ?? 0

/** The same as tracks of a grid. */
export const columnTracks = (columns: readonly string[], hasCaptions = false) =>
  columns.map(id => `minmax(${leastOf(id)}, ${weightIn(id, hasCaptions)}fr)`).join(' ')

/** The same where a table scrolls sideways: each has the room that it needs. */
export const columnWidths = (columns: readonly string[]) =>
  columns
    .map(id => {
      const weight = weightOf(id)
      return `minmax(calc(${Math.round(weight * 64 + 24)}px * var(--rd-scale-factor)), ${weight}fr)`
    })
    .join(' ')

/** How many pixels of a table are left for the names of tasks. */
export function nameWidth(columns: readonly string[], width: number, hasCaptions = false) {
  const total = columns.reduce((sum, id) => sum + weightIn(id, hasCaptions), 0)
  return (width / total) * weightOf('name') - 40
}

const MOST_TAGS = 4
const LETTER_PIXELS = 7

/** The first tags of a task, as many as have room beside its name, which keeps at least half of these pixels. */
export function fitTags(tags: readonly string[], title: string, width: number) {
  const room = width - Math.min(width / 2, title.length * LETTER_PIXELS)
  const isFitting = (some: readonly string[]) =>
    some.reduce((sum, tag) => sum + 20 + tag.length * LETTER_PIXELS, some.length < tags.length ? 30 : 0) <= room
  let fitting = tags.slice(0, MOST_TAGS)
  while (fitting.length && !isFitting(fitting)) fitting = fitting.slice(0, -1)
  return fitting
}
