import type { OperatorRole } from '#common/access/operators.ts'
import { supportAudience, supportCategoryName } from '#common/support/categories.ts'
import { supportStatusOf } from '#common/support/codes.ts'
import type { SupportCaseChange, SupportCategoryMove } from '#common/support/staff/functions.ts'
import type { SupportCategoryPreview } from '#common/support/tickets.ts'
import { findStatusOption, type StatusRecord } from '#common/tasks/statusVocabulary.ts'
import { effectiveListStatuses } from '#common/tasks/statusWorkflow.ts'
import { stale, wrongInput } from '#server/core/errors.ts'
import type { Changing, Reading } from '#server/core/feature.ts'
import { PLATFORM } from '#server/core/platform.ts'
import { fixedId } from '#server/core/records/fixedId.ts'
import type { Settings } from '#server/core/settings.ts'
import { readTasks, revisionOf } from '#server/support/describeCase.ts'
import { openCaseAsStaff } from '#server/support/openCase.ts'
import { readCategories, readStaff } from '#server/support/readCase.ts'
import { amongStaff, listIdOf, openCategory, teamsFor } from '#server/support/staffWorkspace.ts'
import { announceCase, tellNewTeam } from '#server/support/tellOfCase.ts'
import { changeTask } from '#server/tasks/shared/changeTask.ts'

/** Changes what staff set of a case. All of it but the team stands in its task, and the rest follows from there. */
export async function changeCase(c: Changing, change: SupportCaseChange, settings: Settings) {
  const { case_id, revision, status, stage, priority, assigned_to, team } = change
  const { record } = await openCaseAsStaff(c, case_id, settings)
  const teams = teamsFor(record.category)
  if (team && !teams.some(role => role === team)) throw wrongInput('This team does not see the ticket.')
  const { task, workflow } = (await readTasks(c, [record], settings))(record)
  if (!task) throw wrongInput('The task of this ticket was deleted. Bring it back first.')
  const people = await readStaff(c, team ? [team] : teams, settings)
  const person = people.find(({ id }) => id === assigned_to)
  if (assigned_to && !person) throw wrongInput('This person does not see the ticket.')
  const next = stage ?? workflow.find(each => status && supportStatusOf(each) === status)?.value
  if ((stage ?? status) && !workflow.some(({ value }) => value === next)) throw wrongInput('There is no such status.')

  if (team && team !== record.team) {
    const handed = await c.systemIn(PLATFORM).update('SupportCase', case_id, { team })
    if (!person) await tellNewTeam(c, handed, settings)
  }
  await changeTask(amongStaff(c, settings), task.id, current => {
    if (revisionOf(record, current) !== revision) throw stale()
    // Whoever works on it and is not in the new team leaves it to the team.
    const isLeft = !!team && !people.some(({ email }) => email === current.assignee_email)
    return {
      ...(next && { status: next }),
      ...(priority && { priority: priority.toLowerCase() }),
      ...((assigned_to !== undefined || isLeft) && { assignee_emails: person ? [person.email] : [] }),
    }
  })
  announceCase(c, record, true)
  return { id: case_id }
}

/** Puts a case out of the caller's own queue, or back. It comes back by itself when the customer writes. */
export async function clearCase(c: Changing, case_id: string, cleared: boolean, settings: Settings) {
  await openCaseAsStaff(c, case_id, settings)
  const own = c.systemIn('', c.caller.account)
  const [known] = await own.list('SupportClearing', { query: { case_id } })
  const cleared_at = new Date().toISOString()
  if (!cleared && known) await own.remove('SupportClearing', known.id)
  else if (known) await own.update('SupportClearing', known.id, { cleared_at })
  else if (cleared) await own.create('SupportClearing', { id: fixedId(case_id, c.caller.account), case_id, cleared_at })
  return { id: case_id }
}

/** What becomes of cases in another category: who sees them then, and where their tasks can go on. */
export async function previewCategory(
  c: Pick<Reading, 'caller' | 'queries' | 'origin' | 'systemIn'>,
  ids: readonly string[],
  category: string,
  settings: Settings,
): Promise<SupportCategoryPreview[]> {
  const { items } = await readCategories(c)
  if (!items.some(({ id, retired }) => id === category && !retired)) throw wrongInput('Please choose another category.')
  const cases = []
  for (const id of ids) cases.push((await openCaseAsStaff(c, id, settings)).record)
  const [taskOf, people, grants, workflow] = await Promise.all([
    readTasks(c, cases, settings),
    readStaff(c, teamsFor(category), settings),
    c.systemIn(PLATFORM).list('SupportAccessGrant', { query: { case_id: [...ids], status: ['PENDING', 'APPROVED'] } }),
    readWorkflowOf(c, category, settings),
  ])
  const audience: OperatorRole[] = supportAudience(category)
  return cases.map(record => {
    const { task, status } = taskOf(record)
    return {
      id: record.id,
      title: record.title,
      category,
      previousCategory: record.category,
      revision: revisionOf(record, task),
      currentStatus: status,
      workflow,
      audience,
      reassignsToQueue: !!task?.assignee_email && !people.some(({ email }) => email === task.assignee_email),
      accessRequestsEnding: grants.filter(({ case_id }) => case_id === record.id).length,
    }
  })
}

/** The statuses of a category's list, also before there is one. */
async function readWorkflowOf(
  c: Pick<Reading, 'systemIn'>,
  category: string,
  settings: Settings,
): Promise<StatusRecord[]> {
  const staff = c.systemIn(settings.STAFF_WORKSPACE)
  const list = listIdOf(settings, category)
  const [known] = await staff.list('List', { query: { id: list } })
  const id = known?.space_id ?? fixedId(settings.STAFF_WORKSPACE, 'support')
  const [space] = await staff.list('Space', { query: { id } })
  return effectiveListStatuses(space?.statuses, list)
}

/** Moves cases to another category, each with its new status: all of them, or none. */
export async function moveCases(c: Changing, { category, items }: SupportCategoryMove, settings: Settings) {
  const previews = await previewCategory(
    c,
    items.map(({ id }) => id),
    category,
    settings,
  )
  const { items: definitions } = await readCategories(c)
  await openCategory(c, settings, category, supportCategoryName(category, definitions)[0])
  const staff = amongStaff(c, settings)
  for (const [at, { id, revision, stage }] of items.entries()) {
    if (!findStatusOption(previews[at]!.workflow, { status: stage })) throw wrongInput('There is no such status.')
    const { record } = await openCaseAsStaff(c, id, settings)
    await changeTask(staff, record.task_id, task => {
      if (revisionOf(record, task) !== revision) throw stale()
      return { list_id: listIdOf(settings, category), status: stage }
    })
  }
  return { moved: items.length }
}
