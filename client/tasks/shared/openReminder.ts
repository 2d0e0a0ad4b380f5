import { createDialog } from '#client/ui/kit/createDialog.ts'

export interface Reminding {
  taskId: string
  /** What the reminder is about, if that is not the task as a whole. */
  comment?: { id: string; text: string }
  /** One that is there already. */
  reminderId?: string
  /** Adds one to those that there are. Otherwise the next one opens that the task has. */
  isFurther?: boolean
}

/** Opens the dialog in which people have themselves reminded of a task, or of a comment in it. */
export const openReminder = createDialog<Reminding>(() => import('#client/tasks/shared/ReminderDialog.tsx'))
