import type { RecordOf } from '#common/core/records.ts'
import { activeSession } from '#common/focus/focusRules.ts'
import { mayDisturb, usualPolicy } from '#common/focus/policy.ts'
import { lockAccount } from '#server/core/accounts/accounts.ts'
import { forbidden, wrongInput } from '#server/core/errors.ts'
import type { Changing, Reading } from '#server/core/feature.ts'
import { readFocus } from '#server/focus/changeFocus.ts'
import { focusCooldown, focusOver } from '#server/focus/errors.ts'

async function readPolicy(c: Reading) {
  const [policy] = await c.asSystem.list('FocusPolicy', { limit: 1 })
  return policy ?? usualPolicy
}

/** Whether the caller may disturb this colleague while they focus. */
export async function mayCallerDisturb(c: Reading, email: string) {
  const { caller } = c
  const [membership] = await c.asSystem.list('WorkspaceMembership', { query: { user_id: caller.account }, limit: 1 })
  const role = membership?.role_id
  const [roles, teams] = await Promise.all([
    role ? c.asSystem.list('Role', { query: { id: role } }) : [],
    c.asSystem.list('Team', { query: { member_emails: email }, limit: 1000 }),
  ])
  const policy = await readPolicy(c)
  const isAllowed = mayDisturb(policy, {
    isOwner: caller.isOwner,
    isAdmin: roles.some(({ preset }) => preset === 'admin'),
    isLead: teams.some(({ leader_emails }) => leader_emails?.includes(caller.email)),
    role,
  })
  return { isAllowed, policy }
}

type News = Pick<RecordOf<'FocusNews'>, 'title' | 'message' | 'quoted' | 'url' | 'channel_id'>

/** Those who only have their quiet hours are in no session. */
const QUIET_HOURS = 'quiet-hours'

/** Refuses a caller who may not disturb somebody now. Else whoever focuses finds afterwards who did, and why. */
export async function insist(
  c: Changing,
  { id, email }: { id: string; email: string },
  { reason, ...news }: News & { reason: string },
  isQuiet = false,
) {
  const { isAllowed, policy } = await mayCallerDisturb(c, email)
  if (!isAllowed) throw forbidden()
  if (policy.requireReason && !reason) throw wrongInput('Say why it can not wait.')

  await lockAccount(c.queries, id) // or two requests at once would both be the first
  const { session } = await readFocus(c, id)
  const session_id = activeSession(session) ? session.id : isQuiet && QUIET_HOURS
  if (!session_id) throw focusOver()
  const own = c.systemIn('', id)
  const [last] = await own.list('FocusNews', {
    query: { session_id, outcome: 'urgent', actor_email: c.caller.email },
    sort: '-created_date',
    limit: 1,
  })
  if (last && Date.parse(last.created_date) + policy.cooldownMinutes * 60_000 > Date.now()) throw focusCooldown()
  await own.create('FocusNews', {
    ...news,
    session_id,
    outcome: 'urgent',
    reason,
    actor_email: c.caller.email,
    source_workspace_id: c.caller.workspace,
  })
}
