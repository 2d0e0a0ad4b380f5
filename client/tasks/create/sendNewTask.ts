import { isAxiosError } from 'axios'
import { taskEditStore } from '#client/core/tasks/taskEditStore.ts'
import { createTask } from '#client/core/tasks/taskWrites.ts'
import type { NewTask } from '#client/tasks/create/useNewTask.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { DueDateCollision, ScheduleReview } from '#common/tasks/scheduleReview.ts'

interface EditError {
  code?: string
  cause?: unknown
}

/**
 * Creates a task. Without connection it stays on the device, and is as good as created. What is refused is taken back, since
 * the person has it before them again; the error is then what the server has said.
 */
export async function sendNewTask(task: NewTask, review: ScheduleReview = { action: 'check' }) {
  const isScheduled = !!task.due_date && !!task.assignee_emails?.length
  try {
    return await createTask(isScheduled ? { ...task, schedule_review: review } : task)
  } catch (error) {
    const { code, cause } = error as EditError
    const isKept = code === 'TASK_EDIT_PENDING'
    if (isKept && !isScheduled) return task as RecordOf<'Task'>
    taskEditStore.withdraw(task.id)
    if (!isKept || review.action !== 'check') throw cause ?? error
    // Nobody will be there to answer a question when it is sent.
    await createTask(task).catch((later: EditError) => {
      if (later.code !== 'TASK_EDIT_PENDING') throw later
    })
    return task as RecordOf<'Task'>
  }
}

/** The other work that a refused task meets on its day, if that is why it was refused. */
export function readCollision(error: unknown) {
  const answer: unknown = isAxiosError(error) && error.response?.data
  return (answer as { code?: string } | null)?.code === 'TASK_DUE_COLLISION' ? (answer as DueDateCollision) : undefined
}
