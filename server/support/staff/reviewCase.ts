import type { OperatorRole } from '#common/access/operators.ts'
import type { SupportReviewChange } from '#common/support/staff/functions.ts'
import type { SupportCaseReview } from '#common/support/staff/work.ts'
import { logOperation } from '#server/console/shared/operators.ts'
import { forgetDevices } from '#server/core/accounts/devices.ts'
import { endSessions } from '#server/core/accounts/sessions.ts'
import { forbidden, stale, wrongInput } from '#server/core/errors.ts'
import type { Changing, Reading } from '#server/core/feature.ts'
import { PLATFORM } from '#server/core/platform.ts'
import type { Settings } from '#server/core/settings.ts'
import { readTasks, revisionOf } from '#server/support/describeCase.ts'
import { openCaseAsStaff } from '#server/support/openCase.ts'
import { announceCase } from '#server/support/tellOfCase.ts'
import { note } from '#server/support/writeMessage.ts'

type Asking = Pick<Reading, 'caller' | 'queries' | 'origin' | 'systemIn' | 'everywhere'>

const mayContain = (role: OperatorRole) => ['owner', 'operator', 'security'].includes(role)

export async function readReview(c: Asking, case_id: string, settings: Settings): Promise<SupportCaseReview> {
  const { record, role } = await openCaseAsStaff(c, case_id, settings)
  const desk = c.systemIn(PLATFORM)
  const [review] = await desk.list('SupportReview', { query: { case_id } })
  const linked = review?.engineering_task_id
  const [[task], repeats, taskOf] = await Promise.all([
    linked ? c.everywhere.list('Task', { query: { id: linked } }) : [],
    linked ? desk.list('SupportReview', { query: { engineering_task_id: linked }, limit: 1000 }) : [],
    readTasks(c, [record], settings),
  ])
  return {
    note: review?.note ?? '',
    quality: review?.quality ?? null,
    reviewedAt: review?.reviewed_at ?? null,
    task: task ? { id: task.id, title: task.title, completed: !!task.is_completed } : null,
    repeatCount: repeats.length,
    linkedTaskUnavailable: !!linked && !task,
    canContain: mayContain(role),
    containment: record.contained_at ? { revoked: record.ended_sessions ?? 0, at: record.contained_at } : null,
    revision: review?.record_revision ?? '',
    caseRevision: revisionOf(record, taskOf(record).task),
  }
}

/** The revision of a case as staff have seen it, if it still is that. */
export async function checkCase(c: Asking, case_id: string, seen: string, settings: Settings) {
  const opened = await openCaseAsStaff(c, case_id, settings)
  const { task } = (await readTasks(c, [opened.record], settings))(opened.record)
  if (revisionOf(opened.record, task) !== seen) throw stale()
  return opened
}

export async function saveReview(c: Changing, change: SupportReviewChange, settings: Settings) {
  const { case_id, note: text, quality, reference, revision, case_revision } = change
  await checkCase(c, case_id, case_revision, settings)
  const desk = c.systemIn(PLATFORM)
  const [known] = await desk.list('SupportReview', { query: { case_id } })
  if ((known?.record_revision ?? '') !== revision) throw stale()
  const engineering_task_id =
    reference === undefined ? known?.engineering_task_id : reference && (await findTask(c, reference, settings))
  const review = { note: text, quality, engineering_task_id, reviewed_at: new Date().toISOString() }
  if (known) await desk.update('SupportReview', known.id, review)
  else await desk.create('SupportReview', { case_id, ...review })
  return { id: case_id }
}

/** The task of the staff that a link, a code or an id names, as far as the caller sees it. */
async function findTask(c: Asking, reference: string, { STAFF_WORKSPACE }: Settings) {
  const address = URL.canParse(reference) ? new URL(reference).searchParams : undefined
  const named = address?.get('task_id') ?? address?.get('id') ?? reference.trim()
  for (const query of [{ id: named }, { task_code: named.toUpperCase() }]) {
    const [task] = await c.everywhere.list('Task', { query, limit: 1 })
    if (task?.workspace_id === STAFF_WORKSPACE) return task.id
  }
  throw wrongInput('There is no such task among those of the staff.')
}

/** Signs the customer out everywhere, when somebody else may be in their account. */
export async function containCase(
  c: Changing,
  { case_id, reason, case_revision }: { case_id: string; reason: string; case_revision: string },
  settings: Settings,
) {
  const { record, role } = await checkCase(c, case_id, case_revision, settings)
  if (!mayContain(role)) throw forbidden()
  await forgetDevices(c.queries, record.requester_id)
  const revoked = await endSessions(c.queries, record.requester_id)
  await c
    .systemIn(PLATFORM)
    .update('SupportCase', case_id, { contained_at: new Date().toISOString(), ended_sessions: revoked })
  await note(c, case_id, { kind: 'SUPPORT_ACTIVITY', is_staff: true, activity: 'SECURITY_SESSIONS_REVOKED' })
  await note(c, case_id, { kind: 'SUPPORT_INTERNAL_NOTE', is_staff: true, body: reason })
  await logOperation(c, {
    action: 'support.sessions_ended',
    summary: 'A customer was signed out everywhere.',
    target: { type: 'Account', id: record.requester_id, name: record.requester_email },
    changes: { case: case_id, reason, sessions: revoked },
  })
  announceCase(c, record)
  return { revoked }
}
