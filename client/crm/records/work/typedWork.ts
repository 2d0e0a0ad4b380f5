import { browserTimeZone } from '#common/core/text/timeZones.ts'
import type { NewWork } from '#common/crm/records/work/functions.ts'

/** Something that somebody has chosen, with what it is called. */
export interface Chosen {
  id: string
  name: string
}
export interface ChosenFile extends Chosen {
  entity: 'Doc' | 'DocumentEntry'
}

/** What people fill in, before they have. An empty text is none. */
export const noWork = {
  kind: 'Task' as NewWork['kind'],
  title: '',
  description: '',
  people: [] as string[],
  list_id: '',
  priority: 'normal',
  due_date: '',
  start_date: '',
  start_time: '09:00',
  duration_minutes: 30 as number | null,
  files: [] as ChosenFile[],
  meeting: null as Chosen | null,
  approved: false,
}
export type TypedWork = typeof noWork

const taskOf = ({ list_id, priority, due_date, meeting, approved }: TypedWork) => ({
  list_id,
  priority,
  due_date: due_date || null,
  ...(meeting && { source_meeting_id: meeting.id, approved }),
})

/** What the server takes of it. The times are those of the person's own clock. */
export const toNewWork = (work: TypedWork, timezone = browserTimeZone()): Omit<NewWork, 'record_id'> => {
  const { kind, title, description, people, files, start_date, start_time, duration_minutes } = work
  return {
    kind,
    title: title.trim(),
    description: description.trim(),
    people,
    files: files.map(({ entity, id }) => ({ entity, id })),
    ...(start_date && { time: { start_date, start_time, timezone, duration_minutes: duration_minutes ?? 30 } }),
    ...(kind === 'Task' && taskOf(work)),
  }
}
