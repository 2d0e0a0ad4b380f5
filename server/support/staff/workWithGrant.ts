import { isActiveUser } from '#common/access/identities.ts'
import { hasPermission } from '#common/access/permissions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { SupportScope } from '#common/support/codes.ts'
import type { SharedTask, SharedTaskEdit, SharedWorkspace } from '#common/support/staff/functions.ts'
import { logOperation } from '#server/console/shared/operators.ts'
import { readAccount } from '#server/core/accounts/accounts.ts'
import { forbidden } from '#server/core/errors.ts'
import type { Changing } from '#server/core/feature.ts'
import { PLATFORM } from '#server/core/platform.ts'
import { openColleagues } from '#server/core/reach/colleagues.ts'
import type { Settings } from '#server/core/settings.ts'
import { inEachLanguage } from '#server/notifications/shared/notify.ts'
import { textIn } from '#server/support/copy.ts'
import { accessAsked, accessEnded } from '#server/support/errors.ts'
import { openGrant } from '#server/support/grants.ts'
import { openCaseAsStaff } from '#server/support/openCase.ts'
import { announceCase, tellCustomer } from '#server/support/tellOfCase.ts'
import { note } from '#server/support/writeMessage.ts'
import { editTask } from '#server/tasks/shared/editTask.ts'

/** Asks the customer of a case whether staff may work in their workspace. */
export async function requestGrant(
  c: Changing,
  { case_id, scopes, reason }: { case_id: string; scopes: SupportScope[]; reason: string },
  settings: Settings,
) {
  const { record } = await openCaseAsStaff(c, case_id, settings)
  const desk = c.systemIn(PLATFORM)
  const [waiting] = await desk.list('SupportAccessGrant', { query: { case_id, status: 'PENDING' } })
  if (waiting) throw accessAsked()
  const grant = await desk.create('SupportAccessGrant', {
    case_id,
    scopes,
    reason,
    workspace_id_granted: record.customer_workspace_id,
    status: 'PENDING',
    requested_by: c.caller.email,
  })
  await note(c, case_id, { kind: 'SUPPORT_ACTIVITY', is_staff: true, activity: 'ACCESS_REQUESTED', body: reason })
  await tellCustomer(
    c,
    record,
    inEachLanguage(language => textIn(language)('Support asks for access to your workspace')),
  )
  announceCase(c, record)
  await logOperation(c, {
    action: 'support.access_requested',
    summary: 'A customer was asked for access to their workspace.',
    target: { type: 'SupportCase', id: case_id, name: record.title },
    changes: { workspace: record.customer_workspace_id, scopes, reason },
  })
  return { id: grant.id }
}

/** The customer reads when staff were last there, to the minute. */
const USE_MS = 60_000

/**
 * Staff in the workspace of a customer, for one case: they do there what its customer has allowed, as far as that person may
 * still do it themselves. What belongs to that person alone stays closed.
 */
async function enter(c: Changing, grantId: string, scope: SupportScope, settings: Settings) {
  const { grant, record, isStaff } = await openGrant(c, grantId, settings)
  const isGranted =
    grant.scopes.includes(scope) || grant.scopes.includes(scope.replace('.read', '.write') as SupportScope)
  const isOpen = isStaff && grant.status === 'APPROVED' && isGranted
  const workspace = grant.workspace_id_granted
  const host = isOpen ? await (await openColleagues(c.queries, workspace)).find(grant.decided_by ?? '') : undefined
  if (!host || !isActiveUser(await readAccount(c.queries, host.account))) throw accessEnded()
  const now = new Date()
  if (now.getTime() - Date.parse(grant.used_at ?? '1970') > USE_MS) {
    await c.systemIn(PLATFORM).update('SupportAccessGrant', grant.id, { used_at: now.toISOString() })
    announceCase(c, record)
  }
  const { account, email } = c.caller
  return { record, workspace, host, inside: c.as({ ...host, account, email }) }
}

const describeTask = ({ id, title, record_revision }: RecordOf<'Task'>): SharedTask => ({
  id,
  title,
  revision: record_revision,
})

export async function listSharedTasks(c: Changing, grantId: string, text: string | undefined, settings: Settings) {
  const { inside } = await enter(c, grantId, 'tasks.read', settings)
  const query = { is_archived: false }
  const tasks = await inside.list('Task', { query, text, sort: '-updated_date', limit: 50, projection: 'task_list' })
  return tasks.map(describeTask)
}

export async function renameSharedTask(c: Changing, edit: SharedTaskEdit, settings: Settings) {
  const { grant_id, task_id, mutation_id, revision, seen, title } = edit
  const { record, inside, workspace, host } = await enter(c, grant_id, 'tasks.write', settings)
  const { status, task } = await editTask(
    {
      task_id,
      workspace_id: workspace,
      mutation_id,
      base_revision: revision,
      base_snapshot: { title: seen },
      base_site: '',
      patch: { title },
      operation: 'update',
    },
    inside,
    host.email,
  )
  const isSaved = status !== 'CONFLICT'
  await tellOfWork(c, record, isSaved ? 'CHANGE_SAVED' : 'CHANGE_REVIEW', `${seen} → ${title}`)
  await logOperation(c, {
    action: 'support.task_renamed',
    summary: 'A task of a customer was renamed for their ticket.',
    target: { type: 'Task', id: task_id, name: title },
    changes: { workspace, case: record.id, from: seen, to: title, status },
  })
  return { ...describeTask(task!), status: isSaved ? ('APPLIED' as const) : ('CONFLICT' as const) }
}

const tellOfWork = async (
  c: Changing,
  record: RecordOf<'SupportCase'>,
  activity: 'CHANGE_SAVED' | 'CHANGE_REVIEW',
  body: string,
) => {
  await note(c, record.id, { kind: 'SUPPORT_ACTIVITY', is_staff: true, activity, body })
  announceCase(c, record)
}

const describeWorkspace = async (c: Changing, workspace: string): Promise<SharedWorkspace> => {
  const inside = c.systemIn(workspace)
  const [{ name, logo_url, owner_email }, members] = await Promise.all([
    inside.get('Workspace', workspace),
    inside.count('WorkspaceMembership', 'status'),
  ])
  return { name, logo_url: logo_url ?? '', owner_email, members: members.active ?? 0 }
}

export async function readSharedWorkspace(c: Changing, grantId: string, settings: Settings) {
  const { workspace } = await enter(c, grantId, 'workspace.settings.read', settings)
  return describeWorkspace(c, workspace)
}

export async function renameSharedWorkspace(c: Changing, grantId: string, name: string, settings: Settings) {
  const { record, workspace, host } = await enter(c, grantId, 'workspace.settings.write', settings)
  if (!hasPermission(host.permissions, 'workspace.settings.manage')) throw forbidden()
  const { name: seen } = await c.systemIn(workspace).get('Workspace', workspace)
  await c.systemIn(workspace).update('Workspace', workspace, { name })
  await tellOfWork(c, record, 'CHANGE_SAVED', `${seen} → ${name}`)
  await logOperation(c, {
    action: 'support.workspace_renamed',
    summary: 'The workspace of a customer was renamed for their ticket.',
    target: { type: 'Workspace', id: workspace, name },
    changes: { case: record.id, from: seen, to: name },
  })
  return describeWorkspace(c, workspace)
}
