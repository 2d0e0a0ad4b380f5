import { createDialog } from '#client/ui/kit/createDialog.ts'

/** Gives the open tasks of somebody who has left to a colleague. */
export const openLeftTasks = createDialog<{ email: string }>(() => import('#client/tasks/my-tasks/LeftTasksDialog.tsx'))
