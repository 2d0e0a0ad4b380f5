import { useText } from '#client/tasks/rules/copy.ts'
import { useRemovalConfirmation } from '#client/ui/feedback/useRemovalConfirmation.ts'
import { isRecord } from '#common/core/isRecord.ts'
import { locationText } from '#common/maps/locationText.ts'

/** Whoever empties one of these, or takes something out of it, is asked first. */
const REMOVAL_FIELD_LABELS = {
  status: 'Status',
  tracked_time_minutes: 'Tracked time',
  description: 'Description',
  task_type: 'Task type',
  priority: 'Priority',
  due_date: 'Due date',
  start_date: 'Start date',
  end_date: 'End date',
  followers: 'Followers',
  tags: 'Tags',
  time_estimate_minutes: 'Time estimate',
  location: 'Location',
} as const

const isEmptyValue = (value: unknown) =>
  value === null ||
  value === undefined ||
  (typeof value === 'string' && !value.trim()) ||
  (Array.isArray(value) && !value.length)

/** Whether something is lost, and not only replaced. */
export function isValueRemoved(before: unknown, after: unknown): boolean {
  if (isEmptyValue(before)) return false
  if (isEmptyValue(after)) return true
  if (isRecord(before) && isRecord(after))
    return Object.keys(before).some(key => isValueRemoved(before[key], after[key]))
  if (!Array.isArray(before) || !Array.isArray(after)) return false
  const left = new Set(after.map(item => JSON.stringify(item)))
  return before.some(item => !left.has(JSON.stringify(item)))
}

/** Asks before a change of a task, if it takes something away. Answers whether it may be made. */
export function useTaskRemovalConfirmation() {
  const t = useText()
  const { confirmRemoval } = useRemovalConfirmation()
  return async function confirmTaskFieldRemoval(task: object, patch: object) {
    const before = task as Record<string, unknown>
    const labels = Object.entries(patch).flatMap(([field, value]) => {
      const label = REMOVAL_FIELD_LABELS[field as keyof typeof REMOVAL_FIELD_LABELS]
      const isRemoved =
        field === 'location' // another place takes its pin along
          ? locationText(before[field]) && !locationText(value)
          : isValueRemoved(before[field], value)
      return label && isRemoved ? [t(label)] : []
    })
    return labels.length ? confirmRemoval(labels.join(t(', '))) : true
  }
}
