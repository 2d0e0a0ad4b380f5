import { createDialog } from '#client/ui/kit/createDialog.ts'

export const openTaskTime = createDialog<{ taskId: string }>(() => import('#client/time/TaskTimeDialog.tsx'))
