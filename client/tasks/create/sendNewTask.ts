import { isRequestError } from '#client/core/http/RequestError.ts'
import { taskEditStore } from '#client/core/tasks/taskEditStore.ts'
import { createTask } from '#client/core/tasks/taskWrites.ts'
import type { NewTask } from '#client/tasks/create/useNewTask.ts'
import type { DueDateCollision, ScheduleReview } from '#common/tasks/scheduleReview.ts'

/**
 * Creates a task. Without connection it stays on the device, and is as good as created. What is refused is taken back, since
 * the person has it before them again; the error is then what the server has said.
 */
export async function sendNewTask(task: NewTask, schedule_review: ScheduleReview = { action: 'check' }) {
  const sent = createTask({ ...task, schedule_review }).catch((error: Error) => {
    throw error.cause ?? error
  })
  const { task: created, isKept, cause } = await sent
  if (!isKept || schedule_review.action === 'check') return created
  // What somebody has decided about other tasks holds only for the dates that they have seen.
  taskEditStore.withdraw(task.id)
  throw cause
}

/** The other work that a refused task meets on its day, if that is why it was refused. */
export function readCollision(error: unknown) {
  const answer: unknown = isRequestError(error) && error.response?.data
  return (answer as { code?: string } | null)?.code === 'TASK_DUE_COLLISION' ? (answer as DueDateCollision) : undefined
}
