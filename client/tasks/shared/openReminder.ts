import { createOpener } from '#client/ui/kit/createOpener.ts'

export interface Reminding {
  taskId: string
  /** What the reminder is about, if that is not the task as a whole. */
  comment?: { id: string; text: string }
  /** One that is there already. */
  reminderId?: string
}

/** Opens the dialog in which people have themselves reminded of a task, or of a comment in it. Null closes it. */
export const [openReminder, useOpenedReminder] = createOpener<Reminding>()
