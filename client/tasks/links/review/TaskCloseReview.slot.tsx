import { TaskReview } from '#client/tasks/links/review/TaskReview.tsx'
import type { Slots } from '#client/ui/frame/Slot.tsx'

/** For those who want to be asked before a task closes that they have changed. */
export default function TaskCloseReview(props: Slots['TaskCloseReview']) {
  return <TaskReview {...props} />
}
