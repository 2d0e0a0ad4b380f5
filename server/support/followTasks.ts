import type { RecordOf } from '#common/core/records.ts'
import { isSupportClosed, supportPriorityOf, supportStatusOf } from '#common/support/codes.ts'
import { waitedUntil } from '#common/support/coverage.ts'
import { findStatusOption, type StatusRecord } from '#common/tasks/statusVocabulary.ts'
import { findPeople } from '#server/core/accounts/accounts.ts'
import type { Changing, Follower } from '#server/core/feature.ts'
import { PLATFORM } from '#server/core/platform.ts'
import type { Settings } from '#server/core/settings.ts'
import { settleForAll } from '#server/inbox/shared/settleForAll.ts'
import { inEachLanguage } from '#server/notifications/shared/notify.ts'
import { textIn } from '#server/support/copy.ts'
import { readSchedule, readTasks } from '#server/support/describeCase.ts'
import { endGrants } from '#server/support/grants.ts'
import { readStaff } from '#server/support/readCase.ts'
import { amongStaff, categoryOfList, teamsFor } from '#server/support/staffWorkspace.ts'
import { announceCase, newsOfStaff, tellCustomer, tellNewTeam } from '#server/support/tellOfCase.ts'
import { note } from '#server/support/writeMessage.ts'
import { changeTask } from '#server/tasks/shared/changeTask.ts'

type Case = RecordOf<'SupportCase'>
type Entry = RecordOf<'ActivityLog'>

/**
 * A case and its task are one thing. Whoever changes the task, in whichever view, thereby changes the case: this goes by the
 * history of the task, which every such change leaves.
 */
export const followTasks =
  (settings: Settings): Follower =>
  async (changes, c) => {
    const id = changes.flatMap(({ id, action, workspaceId }) =>
      action === 'created' && workspaceId === settings.STAFF_WORKSPACE ? id : [],
    )
    if (!id.length) return
    const entries = await c.systemIn(settings.STAFF_WORKSPACE).list('ActivityLog', {
      query: { id, action: 'task.updated' },
      sort: 'created_date',
      limit: id.length,
    })
    const task_id = [...new Set(entries.map(entry => entry.task_id))]
    const cases = task_id.length ? await c.systemIn(PLATFORM).list('SupportCase', { query: { task_id } }) : []
    for (const record of cases) {
      const own = entries.filter(entry => entry.task_id === record.task_id)
      await follow(c, record, own, settings)
    }
  }

async function follow(c: Changing, record: Case, entries: Entry[], settings: Settings) {
  const find = (field: string) => entries.find(entry => entry.field === field)
  const [moved, staged, valued] = [find('list_id'), find('status'), find('priority')]
  const assigned = find('assignee_emails')
  const is_staff = c.caller.account !== record.requester_id
  const before = record.updated_date

  const category = moved && categoryOfList(settings, String(moved.to))
  if (category && category !== record.category) record = await changeCategory(c, record, category, settings)
  if (staged) record = await changeStatus(c, record, staged, is_staff, settings)
  if (countPeople(assigned?.from) && !countPeople(assigned?.to)) await tellNewTeam(c, record, settings)
  if (assigned) await showAgain(c, record.id, assigned)
  const priority = supportPriorityOf(valued?.to)
  if (valued && priority !== supportPriorityOf(valued.from)) {
    await note(c, record.id, { kind: 'SUPPORT_ACTIVITY', is_staff, activity: 'PRIORITY_CHANGED', priority })
    record = await c.systemIn(PLATFORM).update('SupportCase', record.id, { title: record.title }) // which says when it changed
  }
  announceCase(c, record, record.updated_date === before)
}

/** A task that nobody ever had knows of none, which is no other than an empty list. */
const countPeople = (emails: unknown) => (Array.isArray(emails) ? emails.length : 0)

/** Whoever gets a case has it in their queue, also if they had put it out of that while it was not theirs. */
async function showAgain(c: Changing, case_id: string, { from, to }: Entry) {
  const [had, has] = [from, to].map(emails => (emails ?? []) as string[])
  const added = has!.filter(email => !had!.includes(email))
  for (const { id } of await findPeople(c.queries, added)) {
    const own = c.systemIn('', id)
    for (const clearing of await own.list('SupportClearing', { query: { case_id } }))
      await own.remove('SupportClearing', clearing.id)
  }
}

/** Other people see the case from now on, and what the customer has allowed was not meant for them. */
async function changeCategory(c: Changing, { id, task_id, team }: Case, category: string, settings: Settings) {
  const teams = teamsFor(category)
  const record = await c.systemIn(PLATFORM).update('SupportCase', id, { category, team: teams.at(-1)! })
  if (record.team !== team) await tellNewTeam(c, record, settings)
  await endGrants(c, id)
  const people = await readStaff(c, teams, settings)
  const staff = amongStaff(c, settings)
  const { assignee_emails = [] } = await staff.get('Task', task_id)
  if (assignee_emails.some(email => !people.some(person => person.email === email)))
    await changeTask(staff, task_id, () => ({ assignee_emails: [] }))
  return record
}

async function changeStatus(c: Changing, record: Case, { from, to }: Entry, is_staff: boolean, settings: Settings) {
  const { workflow } = (await readTasks(c, [record], settings))(record)
  const meaningOf = (status: unknown) =>
    supportStatusOf(findStatusOption(workflow, { status }) ?? ({ value: status } as StatusRecord))
  const [earlier, status] = [meaningOf(from), meaningOf(to)]
  if (earlier === status) return record

  const now = new Date()
  const waited_ms = record.waiting_since ? waitedUntil(record, now, await readSchedule(c, settings)) : record.waited_ms
  const isClosed = isSupportClosed(status)
  const next = await c.systemIn(PLATFORM).update('SupportCase', record.id, {
    resolved_at: isClosed ? (record.resolved_at ?? now.toISOString()) : null,
    waiting_since: status === 'WAITING_CUSTOMER' ? now.toISOString() : null,
    waited_ms,
  })
  await note(c, record.id, { kind: 'SUPPORT_STATUS', is_staff, status })
  if (isClosed) await settleForAll(c, [newsOfStaff(record.id)])
  if (is_staff && isClosed && !record.resolved_at)
    await tellCustomer(
      c,
      next,
      inEachLanguage(language => textIn(language)('Your question is settled. Write again if it is not.')),
    )
  return next
}
