import type { LeaveStatus, LeaveStep } from '#common/attendance/leave/records.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { FindPosts } from '#server/attendance/leave/posts.ts'

type Leave = Pick<RecordOf<'LeaveRequest'>, 'user_email' | 'steps'>

/** Who has to agree that somebody is away, or nothing if they have the attendance of no workspace. */
export async function planSteps(findPosts: FindPosts, workspaces: readonly string[], email: string) {
  const steps: LeaveStep[] = []
  let isAnywhere = false
  for (const id of workspaces) {
    const posts = await findPosts(id)
    if (!(await posts.hasAttendance(email))) continue
    isAnywhere = true
    const wanted = [...posts.teamsOf(email).map(({ id, name }) => ({ team_id: id, team_name: name })), {}]
    for (const post of wanted)
      if ((await posts.holdersOf(post, email)).emails.length)
        steps.push({ workspace_id: id, workspace_name: posts.name, ...post, status: 'PENDING', decisions: [] })
  }
  return isAnywhere ? steps : undefined
}

/** Within a workspace the leads of the teams come first. */
export const isActionable = (step: LeaveStep, steps: readonly LeaveStep[]) =>
  !!step.team_id ||
  !steps.some(
    ({ workspace_id, team_id, status }) => team_id && workspace_id === step.workspace_id && status !== 'APPROVED',
  )

const hasDecided = ({ decisions }: LeaveStep, email: string) =>
  decisions.some(({ approver_email }) => approver_email === email)

/** Who can decide in a step today, and has not. */
export async function waitingIn(findPosts: FindPosts, step: LeaveStep, requester: string) {
  const { kind, emails } = await (await findPosts(step.workspace_id)).holdersOf(step, requester)
  return { kind, emails: emails.filter(email => !hasDecided(step, email)) }
}

/**
 * Where a request stands with those who hold the posts today. A step whose post is vacant by now drops out, and one in which all
 * have said no is rejected. Whoever has left all the workspaces that they have asked asks for nothing any more.
 */
export async function settleSteps(findPosts: FindPosts, { user_email, steps: before }: Leave) {
  const steps: LeaveStep[] = []
  let isAnywhere = !before.length
  for (const step of before) {
    const posts = await findPosts(step.workspace_id)
    isAnywhere ||= posts.isMember(user_email)
    const { kind, emails } = await posts.holdersOf(step, user_email)
    if (step.status !== 'PENDING') steps.push(step)
    else if (emails.length && posts.isMember(user_email))
      steps.push(
        emails.every(email => hasDecided(step, email)) ? { ...step, status: 'REJECTED', approval_kind: kind } : step,
      )
  }
  const status: LeaveStatus = !isAnywhere
    ? 'CANCELLED'
    : steps.some(step => step.status === 'REJECTED')
      ? 'REJECTED'
      : steps.every(step => step.status === 'APPROVED')
        ? 'APPROVED'
        : 'PENDING'

  /** Whose turn it is, each with the workspace in which they are asked. */
  const asked = new Map<string, string>()
  if (status === 'PENDING')
    for (const step of steps)
      if (step.status === 'PENDING' && isActionable(step, steps))
        for (const email of (await waitingIn(findPosts, step, user_email)).emails)
          if (!asked.has(email)) asked.set(email, step.workspace_id)
  return { steps, status, asked }
}

/** The steps in which it is up to somebody now. */
export async function stepsOf(findPosts: FindPosts, { user_email, steps }: Leave, email: string) {
  const own: LeaveStep[] = []
  for (const step of steps)
    if (
      step.status === 'PENDING' &&
      isActionable(step, steps) &&
      (await waitingIn(findPosts, step, user_email)).emails.includes(email)
    )
      own.push(step)
  return own
}
