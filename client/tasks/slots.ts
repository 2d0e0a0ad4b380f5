import type { ReactNode } from 'react'
import type { ReminderField } from '#common/tasks/taskEditReminder.ts'

declare module '#client/ui/frame/Slot.tsx' {
  interface Slots {
    // Parts of an open task, which they learn from `useTaskDetail()` of `client/tasks/detail/taskDetail.ts`.

    /** Beside its code and its menu, and items of that menu. */
    TaskHeader: object
    TaskMenu: object
    /** What somebody has to know of it, below its title. */
    TaskNotices: object
    /** Further rows among its properties. */
    TaskProperties: object
    /** The last of these. `tools` stand at their end. */
    TaskFields: { tools: ReactNode }
    TaskDescription: object
    TaskAttachments: object
    /** Tabs of their own. */
    TaskSubtasks: object
    TaskChecklists: object
    TaskTimeLog: object
    /** Below the checklists. */
    TaskLinks: object
    /** The pane beside it, and what stands in its head. */
    TaskActivity: object
    TaskFollowers: object
    /** Dialogs, and what lies over the task while files are dragged there. */
    TaskOverlay: object
    /** What the person wanted to be reminded of before the task closes. */
    TaskCloseReview: { fields: ReminderField[]; onDone: () => void; onCancel: () => void }
  }
}
