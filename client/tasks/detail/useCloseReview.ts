import { useState } from 'react'
import { useAuth } from '#client/core/session/useAuth.ts'
import type { TaskPatch } from '#client/core/tasks/taskWrites.ts'
import { isSlotFilled } from '#client/ui/frame/Slot.tsx'
import type { RecordOf } from '#common/core/records.ts'
import type { TaskCapabilities } from '#common/tasks/taskCapabilities.ts'
import {
  createEditReviewTracker,
  normalizeEditReminderSetting,
  type ReminderField,
} from '#common/tasks/taskEditReminder.ts'

type Task = RecordOf<'Task'>

/**
 * Asks people who want it, before they close a task that they have changed, whether its status and its people are still
 * right. All others close it at once: what they have changed is saved all the same.
 */
export function useCloseReview(capabilities: TaskCapabilities, onClose: () => void) {
  const { user } = useAuth()
  const [fields, setFields] = useState<ReminderField[]>()
  const [tracker] = useState(createEditReviewTracker)

  return {
    /** Those that the person is asked about just now. */
    fields,
    cancel: () => setFields(undefined),

    async follow(task: Task, patch: TaskPatch, save: Promise<Task | null>) {
      const end = tracker.beginSave()
      try {
        const saved = await save
        if (saved) tracker.record({ ...task }, { ...saved }, patch)
        return saved
      } finally {
        end()
      }
    },

    async close() {
      if (fields) return
      const setting = normalizeEditReminderSetting(user?.task_edit_reminder)
      if (!setting.enabled || !isSlotFilled('TaskCloseReview')) return onClose()
      await tracker.waitForSaves()
      const left = tracker
        .fieldsToReview(setting)
        .filter(field => (field === 'status' ? capabilities.canChangeStatus : capabilities.canEdit))
      if (left.length) setFields(left)
      else onClose()
    },
  }
}
