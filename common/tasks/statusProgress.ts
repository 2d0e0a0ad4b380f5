import { type Status, statusGroupOf, statusKey, type StatusRecord } from '#common/tasks/statusVocabulary.ts'
import { compareStatusOrder } from '#common/tasks/statusWorkflow.ts'

// How far a task looks with its status. Whether it counts as complete, `taskIsComplete` says: with other words.

const DONE_STATUS_VALUES = ['complete', 'completed', 'closed', 'done', 'finished', 'ordered', 'resolved']

const keyOf = (status: Status) =>
  statusKey(status && typeof status === 'object' ? status.value || status.status || status.name : status)

export function isDoneStatus(status: Status) {
  const group = statusGroupOf(status)
  if (group) return group === 'done' || group === 'closed'
  if (status && typeof status === 'object' && (status.is_complete || status.is_completed || status.complete))
    return true
  return DONE_STATUS_VALUES.includes(keyOf(status))
}

export const isClosedStatus = (status: Status) => statusGroupOf(status) === 'closed' || keyOf(status) === 'closed'

/** The progress of its own that a status has, in whole percent, or null. */
export function ownStatusProgress(status: Status) {
  const given = status && typeof status === 'object' ? status.progress : null
  const progress = given === null || given === undefined || given === '' ? NaN : Number(given)
  return Number.isFinite(progress) ? Math.round(Math.min(Math.max(progress, 0), 100)) : null
}

/** Gives each status of a workflow its progress. Those without one of their own are spread over the way. */
export function fillStatusProgress<S extends StatusRecord>(statuses: readonly S[]): (S & { progress: number })[] {
  const steps = [...new Set(statuses.toSorted(compareStatusOrder).map(keyOf))]
  const way = Math.max(steps.length - 1, 1)
  return statuses.map(status => ({
    ...status,
    progress: isDoneStatus(status)
      ? 100
      : (ownStatusProgress(status) ?? Math.round((steps.indexOf(keyOf(status)) / way) * 100)),
  }))
}

/** What the ring of a status shows by itself, once it is filled. */
const ringIcons: Readonly<Record<string, string>> = { done: 'CircleCheck', closed: 'CircleCheckBig' }

/** The icon that people have chosen for a status of this group, or "" where its ring shows how far it is. */
export function resolveStatusIcon(icon: string | null | undefined, group: string) {
  const name = icon?.trim() ?? ''
  return name === 'Circle' || name === ringIcons[group] ? '' : name
}
