import { LEAVE_NEWS } from '#common/attendance/leave/news.ts'
import { groupBy } from '#common/core/groupBy.ts'
import { improveNotificationCopy } from '#common/core/text/activity/notificationCopy.ts'
import type { Leave } from '#server/attendance/leave/showLeave.ts'
import { readCalendar } from '#server/attendance/shared/readCalendar.ts'
import { findPeople } from '#server/core/accounts/accounts.ts'
import type { Changing } from '#server/core/feature.ts'
import { findPerson, findWorkspaces } from '#server/core/reach/people.ts'
import { settleInboxItems } from '#server/inbox/shared/settleInboxItems.ts'
import { inEachLanguage, notify } from '#server/notifications/shared/notify.ts'

type News = 'REQUEST' | 'REQUEST_APPROVED' | 'REQUEST_REJECTED' | 'REQUEST_CANCELLED'

/** What those are asked who decide. Whoever asks for something else asks anew. */
const questionOf = ({ id, revision }: Pick<Leave, 'id' | 'revision'>) => `leave ${id} ${revision}`

/** Guests and interns may look after leave too, but the office is closed to them. */
function addressOf(leave_request: string, workspace: string, isInOffice: boolean) {
  const place = { ...(workspace && { workspace_id: workspace }), leave_request }
  const query = new URLSearchParams({ ...place, ...(isInOffice && { tab: 'hr' }) })
  return `/${isInOffice ? 'OfficeAutomation' : 'Attendance'}?${query.toString()}`
}

/**
 * Tells people of a leave, each in one of their workspaces, or in none (""). Nobody hears of what they do themselves. `before`: what
 * somebody has asked for until now.
 */
export async function tellOfLeave(
  c: Changing,
  leave: Leave,
  news: News,
  to: ReadonlyMap<string, string>,
  before?: Leave,
) {
  const type = `ROLLCALL_LEAVE_${news}`
  // By whichever decision it has come to somebody, it is the person who asks.
  const isOutcome = news === 'REQUEST_APPROVED' || news === 'REQUEST_REJECTED'
  const by = isOutcome ? c.caller.email : leave.user_email
  const [actor] = await findPeople(c.queries, [by])
  const said = { type, actorName: actor?.full_name, actorEmail: actor?.email, metadata: leave }
  const people = await findPeople(
    c.queries,
    [...to.keys()].filter(email => email !== c.caller.email),
  )
  /** Whoever has asked hears of the outcome in none of their workspaces: they read it as in one that has decided. */
  const placeOf = (workspace?: string) => workspace || leave.steps[0]?.workspace_id || ''
  const addresses = new Map<string, string>()
  for (const { id, email } of people) {
    const workspace = to.get(email)!
    const person = await findPerson(c.queries, id, placeOf(workspace))
    addresses.set(id, addressOf(leave.id, workspace, !person || !!person.standing))
  }
  for (const [url, group] of groupBy(people, ({ id }) => addresses.get(id)!)) {
    const workspace = to.get(group[0]!.email)
    const calendar = await readCalendar(c, placeOf(workspace))
    const say = (language: string) => improveNotificationCopy({ ...said, language, ...calendar })!
    await c.start(notify, {
      to: group.map(({ id }) => id),
      event: 'approvals',
      type,
      title: inEachLanguage(language => say(language).title),
      message: inEachLanguage(language => say(language).body),
      url,
      ...(workspace && { workspace }),
      ...(by && { actor: by }),
      ...(news === 'REQUEST' && { group: questionOf(leave) }),
      ...(before && { replaces: questionOf(before) }),
      metadata: { leave_request: leave.id },
    })
  }
}

/**
 * Has open pages read again what has changed, of the person and of all who have to decide or have decided. In their workspaces
 * everybody may look at who is away, and how much the others can do.
 */
export async function announceLeave(
  c: Changing,
  ...versions: [Pick<Leave, 'user_email' | 'asked_emails' | 'steps'>, ...Pick<Leave, 'asked_emails' | 'steps'>[]]
) {
  const [{ user_email }] = versions
  const deciders = versions.flatMap(({ steps }) => steps.flatMap(({ decisions }) => decisions))
  const emails = [
    user_email,
    ...versions.flatMap(({ asked_emails }) => asked_emails),
    ...deciders.map(({ approver_email }) => approver_email),
  ]
  const [person] = await findPeople(c.queries, [user_email])
  const workspaces = person ? await findWorkspaces(c.queries, person.id) : []
  for (const room of new Set([...emails, ...workspaces]))
    c.say({ channel: LEAVE_NEWS, room, event: 'leave:changed', words: {} })
}

/** What these people were asked is done, or no longer up to them. */
export async function takeBackQuestion(c: Changing, leave: Pick<Leave, 'id' | 'revision'>, emails: readonly string[]) {
  for (const { id: account } of await findPeople(c.queries, emails))
    await c.start(settleInboxItems, { account, group: questionOf(leave) })
}
