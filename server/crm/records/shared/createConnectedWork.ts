import { instantIn } from '#common/core/text/timeZones.ts'
import type { LinkedKind } from '#common/crm/links/records.ts'
import type { NewWork } from '#common/crm/records/work/functions.ts'
import { LONGEST_WORK } from '#common/crm/records/work/longestWork.ts'
import { addMinutesIso } from '#common/meetings/addMinutesIso.ts'
import { usualMeeting } from '#common/meetings/usualMeeting.ts'
import { wrongInput } from '#server/core/errors.ts'
import type { Changing } from '#server/core/feature.ts'
import { findRecovery, linkToRecord, type Recovery } from '#server/crm/links/shared/linkToRecord.ts'
import { changeRecord } from '#server/crm/records/shared/changeRecord.ts'
import { recoveryBegun } from '#server/crm/records/work/errors.ts'
import { linkTask } from '#server/documents/shared/linkTask.ts'
import { scheduleMeeting } from '#server/meetings/shared/scheduleMeeting.ts'
import { editNow } from '#server/tasks/shared/editNow.ts'

/** Makes new work as people make it elsewhere, with their rights, and connects it to the record. */
export async function createConnectedWork({ record_id, files = [], recovers, ...work }: NewWork, c: Changing) {
  const { kind, source_meeting_id } = work
  if (recovers) await checkRecovery({ record_id, recovers }, c)
  const id = await { Task: createTask, Meeting: createMeeting }[kind](work, c)
  const link = (source_entity: LinkedKind, source_id: string) =>
    linkToRecord({ record_id, source_entity, source_id, ...(source_entity === 'Task' && { recovers }) }, c)
  // The newest connection stands first: that is the work itself.
  for (const file of files) await link(file.entity, file.id)
  if (source_meeting_id) await link('Meeting', source_meeting_id)
  await link(kind, id)
  if (kind === 'Task') await showFiles(id, files, c)
  return { kind, id }
}

/** Two people who see the same at once make one task of it. */
async function checkRecovery(recovery: Recovery, c: Changing) {
  await changeRecord(recovery.record_id, () => ({}), c) // whoever else is about to waits here
  if (await findRecovery(recovery, c)) throw recoveryBegun()
}

type Work = Omit<NewWork, 'record_id' | 'files' | 'recovers'>

async function createTask(work: Work, c: Changing) {
  const { title, description, people, time, list_id, priority, due_date, custom_fields_values } = work
  if (!list_id) throw wrongInput('Choose the list in which the task is to lie.')
  const start = time && instantIn(time.timezone, time.start_date, time.start_time).toISOString()
  const id = `task-${crypto.randomUUID()}`
  await editNow(c, id, 'create', {
    title,
    description,
    list_id,
    priority,
    due_date,
    assignee_emails: people,
    custom_fields_values,
    ...(start && {
      calendar_enabled: true,
      calendar_start_at: start,
      calendar_end_at: addMinutesIso(start, time.duration_minutes),
      calendar_timezone: time.timezone,
    }),
    ...(await followUp(work, c)),
  })
  return id
}

/** Of the call in which the meeting was held, people find the task too. */
async function followUp({ source_meeting_id, approved }: Work, c: Changing) {
  if (!source_meeting_id) return
  if (!approved) throw wrongInput('Approve this as a follow-up of the meeting.')
  const query = { scope_type: 'MEETING', scope_id: source_meeting_id } as const
  const [call] = await c.everywhere.list('CallSession', { query, sort: '-created_date', limit: 1 })
  return { source_call_id: call?.id }
}

async function createMeeting({ title, description = '', people = [], time }: Work, c: Changing) {
  if (!time) throw wrongInput('A meeting needs a time.')
  if (time.duration_minutes > LONGEST_WORK.Meeting) throw wrongInput('A meeting ends within a day.')
  const { meetings } = await scheduleMeeting(
    {
      title,
      agenda: description,
      invitees: people,
      ...time,
      request_id: crypto.randomUUID(),
      ...usualMeeting,
    },
    c,
  )
  return meetings[0]!.id
}

/** Documents also stand in the task itself, if the caller may say so in them. */
async function showFiles(task_id: string, files: NonNullable<NewWork['files']>, c: Changing) {
  for (const { entity, id } of files)
    if (entity === 'Doc' && (await c.holds('Doc', id, 'EDIT'))) await linkTask(c, id, task_id)
}
