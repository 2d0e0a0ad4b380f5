import { normalizePriorityValue } from '#common/tasks/priorities.ts'
import { type StatusGroup, statusGroupOf, statusKey, type StatusRecord } from '#common/tasks/statusVocabulary.ts'
import { CLOSED_STATUS_COLOR, DONE_STATUS_COLOR } from '#common/tasks/statusWorkflow.ts'

/** How far a case is for whoever has opened it, in order. Staff have statuses of their own, each of which stands for one of these. */
export const supportStatuses = [
  'OPEN',
  'IN_PROGRESS',
  'WAITING_CUSTOMER',
  'WAITING_INTERNAL',
  'RESOLVED',
  'CLOSED',
] as const
export type SupportStatus = (typeof supportStatuses)[number]

/** There is nothing left to do. */
export const isSupportClosed = (status: SupportStatus) => status === 'RESOLVED' || status === 'CLOSED'

export const supportPriorities = ['LOW', 'NORMAL', 'HIGH', 'URGENT'] as const
export type SupportPriority = (typeof supportPriorities)[number]

/** What staff may do in the workspace of a customer who allows it. */
export const supportScopes = [
  'tasks.read',
  'tasks.write',
  'workspace.settings.read',
  'workspace.settings.write',
] as const
export type SupportScope = (typeof supportScopes)[number]

export const supportGrantStates = ['PENDING', 'APPROVED', 'REJECTED', 'REVOKED'] as const
export type SupportGrantState = (typeof supportGrantStates)[number]

/** What a conversation tells of beside what people write. */
export const supportActivities = [
  'PRIORITY_CHANGED',
  'SECURITY_SESSIONS_REVOKED',
  'ACCESS_REQUESTED',
  'ACCESS_APPROVED',
  'ACCESS_REJECTED',
  'ACCESS_ENDED',
  'CHANGE_SAVED',
  'CHANGE_REVIEW',
] as const
export type SupportActivity = (typeof supportActivities)[number]

const stage = (
  value: string,
  [name, name_fa, name_tr]: [string, string, string],
  group: StatusGroup,
  color: string,
  progress: number,
) => ({ value, name, name_fa, name_tr, group, color, progress })

/** With these the lists of the staff begin. They can change them like those of any list. */
export const SUPPORT_STAGES: readonly StatusRecord[] = [
  stage('open', ['Open', 'باز', 'Açık'], 'not_started', '#6b7280', 0),
  stage('in_progress', ['In progress', 'در حال بررسی', 'İnceleniyor'], 'active', '#2f6fc4', 25),
  stage(
    'waiting_customer',
    ['Waiting for customer', 'منتظر پاسخ مشتری', 'Müşteri bekleniyor'],
    'active',
    '#b7791f',
    50,
  ),
  stage(
    'waiting_internal',
    ['Waiting internally', 'در انتظار بررسی داخلی', 'İçeride bekliyor'],
    'active',
    '#7a5cc8',
    60,
  ),
  stage('resolved', ['Resolved', 'حل‌شده', 'Çözüldü'], 'done', DONE_STATUS_COLOR, 100),
  stage('closed', ['Closed', 'بسته', 'Kapandı'], 'closed', CLOSED_STATUS_COLOR, 100),
].map((status, order) => ({ ...status, order }))

const statusOfGroup: Record<string, SupportStatus> = { not_started: 'OPEN', done: 'RESOLVED', closed: 'CLOSED' }

/** What a status of the staff's list means for the customer. One that they have added themselves goes by how far it is. */
export function supportStatusOf(stage: StatusRecord | null | undefined): SupportStatus {
  const own = statusKey(stage?.value).toUpperCase()
  return supportStatuses.find(status => status === own) ?? statusOfGroup[statusGroupOf(stage)] ?? 'IN_PROGRESS'
}

/** The priority of a case by that of its task. Whoever has added others to the list gets a normal case. */
export const supportPriorityOf = (priority: unknown): SupportPriority =>
  supportPriorities.find(each => each === normalizePriorityValue(priority).toUpperCase()) ?? 'NORMAL'
