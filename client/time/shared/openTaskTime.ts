import { createDialog } from '#client/ui/kit/createDialog.ts'
import type { RecordOf } from '#common/core/records.ts'

export interface TaskTime {
  taskId: string
  /** The timer that was left running, if that is why the person is asked. */
  forgotten?: RecordOf<'RunningTimer'>
}

/** Asks how long somebody has worked on a task. */
export const openTaskTime = createDialog<TaskTime>(() => import('#client/time/TaskTimeDialog.tsx'))

/** Nobody else knows for how long the timer was right. */
export const askForHours = (forgotten: RecordOf<'RunningTimer'>) =>
  openTaskTime({ taskId: forgotten.task_id, forgotten })
