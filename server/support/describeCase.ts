import { normalizeWorkspaceSchedule } from '#common/calendar/workSchedule.ts'
import type { RecordOf } from '#common/core/records.ts'
import { supportPriorityOf, type SupportStatus, supportStatusOf } from '#common/support/codes.ts'
import { coverageOf } from '#common/support/coverage.ts'
import type { SupportMessage, SupportTicketRow } from '#common/support/tickets.ts'
import { findStatusOption } from '#common/tasks/statusVocabulary.ts'
import { effectiveListStatuses } from '#common/tasks/statusWorkflow.ts'
import { readAccounts } from '#server/core/accounts/accounts.ts'
import type { Reading } from '#server/core/feature.ts'
import { hashOfReview } from '#server/core/hashOfReview.ts'
import { nameWorkspaces } from '#server/core/reach/customers.ts'
import type { Settings } from '#server/core/settings.ts'

type Case = RecordOf<'SupportCase'>
type Task = RecordOf<'Task'>
type Asking = Pick<Reading, 'systemIn'>
type Describing = Pick<Reading, 'systemIn' | 'queries'>

/** Changes with all that staff set of a case, and with nothing else: a new message makes nobody's choice outdated. */
export const revisionOf = ({ category, team }: Case, task: Task | undefined) =>
  hashOfReview([category, team, task?.status, task?.priority, task?.assignee_emails ?? []]).slice(0, 16)

export async function readSchedule(c: Asking, { STAFF_WORKSPACE }: Settings) {
  const [stored] = await c.systemIn(STAFF_WORKSPACE).list('WorkspaceSchedule', { limit: 1 })
  return normalizeWorkspaceSchedule(stored, 'UTC')
}

/** The tasks of these cases, and how far each is. What staff have deleted is closed for its customer. */
export async function readTasks(c: Asking, cases: readonly Case[], { STAFF_WORKSPACE }: Settings) {
  const staff = c.systemIn(STAFF_WORKSPACE)
  const ids = cases.map(({ task_id }) => task_id)
  const tasks = ids.length
    ? await staff.list('Task', { query: { id: ids }, limit: ids.length, projection: 'task_list' })
    : []
  const spaceIds = [...new Set(tasks.flatMap(({ space_id }) => space_id ?? []))]
  const spaces = spaceIds.length ? await staff.list('Space', { query: { id: spaceIds } }) : []
  const byId = new Map(tasks.map(task => [task.id, task]))
  return ({ task_id }: Case) => {
    const task = byId.get(task_id)
    const space = spaces.find(({ id }) => id === task?.space_id)
    const workflow = effectiveListStatuses(space?.statuses, task?.list_id)
    const status: SupportStatus = task ? supportStatusOf(findStatusOption(workflow, task)) : 'CLOSED'
    return { task, workflow, status, priority: supportPriorityOf(task?.priority) }
  }
}

/** Cases as lists show them. Staff also read when and from where they came. */
export async function describeCases(
  c: Describing,
  cases: readonly Case[],
  settings: Settings,
  isStaff: boolean,
): Promise<SupportTicketRow[]> {
  const [taskOf, schedule, names] = await Promise.all([
    readTasks(c, cases, settings),
    readSchedule(c, settings),
    isStaff
      ? nameWorkspaces(
          c.queries,
          cases.map(each => each.customer_workspace_id),
        )
      : undefined,
  ])
  return cases.map(record => {
    const { task, status, priority } = taskOf(record)
    return {
      id: record.id,
      title: record.title,
      status,
      priority,
      category: record.category,
      revision: revisionOf(record, task),
      createdAt: record.created_date,
      updatedAt: record.updated_date,
      firstResponseAt: record.first_response_at ?? null,
      ...(names && {
        workspaceName: names.get(record.customer_workspace_id) ?? '',
        coverage: coverageOf(record, priority, schedule),
      }),
    }
  })
}

/** Messages under the names that their authors have today. */
export async function describeMessages(
  { queries, caller }: Pick<Reading, 'queries' | 'caller'>,
  messages: readonly RecordOf<'SupportMessage'>[],
): Promise<SupportMessage[]> {
  const authors = await readAccounts(queries, [...new Set(messages.map(({ author_id }) => author_id))])
  const authorOf = new Map(authors.map(author => [author.id, author]))
  const nameOf = ({ author_id, is_staff, is_from_team }: RecordOf<'SupportMessage'>) => {
    const { full_name = '', email = '' } = (!is_from_team && authorOf.get(author_id)) || {}
    return full_name || (!is_staff && email) || 'Ririda'
  }
  return messages.map(message => ({
    id: message.id,
    kind: message.kind,
    author: nameOf(message),
    own: message.author_id === caller.account,
    opening: message.id === openingIdOf(message.case_id),
    body: message.body,
    status: message.status,
    priority: message.priority,
    activity: message.activity,
    createdAt: message.created_date,
    attachments: message.attachments ?? [],
  }))
}

/** The first message of a case, which says what it is about. */
export const openingIdOf = (caseId: string) => `${caseId}-opening`
