import '#server/attendance/leave/copy.ts'
import { z } from 'zod'
import * as functions from '#common/attendance/leave/functions.ts'
import { LEAVE_NEWS } from '#common/attendance/leave/news.ts'
import {
  amendLeaveRequest,
  cancelLeaveRequest,
  decide,
  listWaiting,
  renewQuestion,
  setLeave,
} from '#server/attendance/leave/changeLeave.ts'
import {
  readLeaveBetween,
  readLeaveLists,
  readLeaveRecords,
  readLeaveRequest,
} from '#server/attendance/leave/listLeave.ts'
import { renewLeaveQuestions } from '#server/attendance/shared/renewLeaveQuestions.ts'
import { member, on, signedIn } from '#server/core/access.ts'
import { type Follower, feature } from '#server/core/feature.ts'
import { beforeLong, day, id, timeZone } from '#server/core/inputs.ts'

const instant = z.iso.datetime({ offset: true })
const leaveType = z.enum(['DAILY', 'HOURLY'])
const status = z.enum(['PENDING', 'APPROVED', 'REJECTED', 'CANCELLED'])
const reason = z.string().trim().max(1000)
const note = z.string().trim().max(4000)

const time = {
  leave_type: leaveType,
  start_date: instant,
  end_date: instant,
  daily_start_date: day.nullish(),
  daily_end_date: day.nullish(),
  time_zone: timeZone,
}
const outcome = z.enum(['PENDING', 'APPROVED', 'REJECTED'])
const steps = z.array(
  z.object({
    workspace_id: id,
    workspace_name: z.string(),
    team_id: id.nullish(),
    team_name: z.string().nullish(),
    status: outcome,
    approval_kind: z.enum(['TEAM_LEADER', 'HR', 'ADMIN', 'OWNER']).optional(),
    decisions: z.array(
      z.object({
        approver_email: z.string(),
        approver_name: z.string(),
        status: z.enum(['APPROVED', 'REJECTED']),
        decided_at: instant,
      }),
    ),
  }),
)
const revision = z.int().min(1)

/** What people ask for. Days and instants are told apart by what they are to be. */
const wish = {
  leaveType,
  timeZone,
  startDate: z.union([day, beforeLong(instant)]),
  endDate: z.union([day, beforeLong(instant)]),
  note,
  description: note,
  publicReason: reason,
}

export default feature(functions, f => {
  f.record('LeaveRequest', {
    home: 'account',
    fields: {
      ...time,
      user_email: z.email(),
      status,
      steps,
      revision,
      public_reason: reason.optional(),
      note: note.optional(),
      description: note.optional(),
      asked_emails: z.array(z.string()),
      decided_at: instant.nullish(),
      decided_by: z.string().nullish(),
      revision_history: z.array(z.object({ ...time, revision, status, steps })).optional(),
    },
    write: 'SYSTEM',
    index: ['asked_emails'],
    skipsTrash: true,
  })

  f.function('setLeave', { input: { ...wish, allowPastDates: z.boolean() }, access: signedIn, once: 'LEAVE' }, setLeave)
  const asSeen = { id, expectedRevision: revision }
  f.function('amendLeaveRequest', { input: { ...wish, ...asSeen }, access: signedIn, once: 'LEAVE' }, amendLeaveRequest)
  f.function('cancelLeaveRequest', { input: asSeen, access: signedIn }, cancelLeaveRequest)
  f.function('approveLeaveRequest', { input: asSeen, access: signedIn }, async (input, c) => {
    const { request, isOpen } = await decide(input, 'APPROVED', c)
    return { request, approved: !isOpen }
  })
  f.function('rejectLeaveRequest', { input: asSeen, access: signedIn }, async (input, c) => {
    const { request, isOpen } = await decide(input, 'REJECTED', c)
    return { request, completed: !isOpen }
  })

  f.message(`${LEAVE_NEWS} leave:watch`, { input: {}, access: signedIn }, (_, { enter, email }) => enter(email))
  f.message(
    `${LEAVE_NEWS} leave:watch-colleagues`,
    { input: { workspaceId: id }, access: on('Workspace', 'workspaceId', 'EDIT') },
    (input, { enter }) => enter(input.workspaceId),
  )

  const { LEAVE_DAYS } = f.settings
  const workspaceId = id
  f.function('leaveRequest', { input: { id }, access: signedIn }, (input, c) => readLeaveRequest(input, c, LEAVE_DAYS))
  f.function('leaveRequests', { input: { workspaceId }, access: member }, (input, c) =>
    readLeaveLists(input, c, LEAVE_DAYS),
  )
  f.function(
    'leaveRecords',
    { input: { workspaceId, year: z.int().min(1300).max(2200).optional() }, access: member },
    (input, c) => readLeaveRecords(input, c, LEAVE_DAYS),
  )
  f.function('leaveBetween', { input: { workspaceId, from: instant, to: instant }, access: member }, readLeaveBetween)

  const renew: Follower = async (changes, c) => {
    for (const workspace of new Set(changes.map(({ workspaceId }) => workspaceId)))
      await c.start(renewLeaveQuestions, { workspace })
  }
  f.follow('Team', (changes, c) =>
    renew(
      changes.filter(({ action, changed }) => action !== 'updated' || changed.leader_emails || changed.member_emails),
      c,
    ),
  )
  f.follow('Workspace', (changes, c) =>
    renew(
      changes.filter(({ changed }) => changed.owner_email),
      c,
    ),
  )
  f.follow('Role', (changes, c) =>
    renew(
      changes.filter(({ changed }) => changed.permissions),
      c,
    ),
  )
  f.follow('BusinessRoleAssignment', renew)
  f.follow('WorkspaceMembership', renew)
  f.job(renewLeaveQuestions, async ({ workspace }, { change }) => {
    for (const { id } of await change(c => listWaiting(c, workspace))) await change(c => renewQuestion(c, id))
  })
})
