import type { NewStatus } from '#client/tasks/rows/showStatusToast.tsx'
import { taskAddress } from '#client/tasks/shared/openTask.ts'
import type { RecordOf } from '#common/core/records.ts'

type Task = RecordOf<'Task'>
type Notice = { dismiss: () => void }

function isInView({ id }: Task) {
  const row = document.querySelector(`a[href="${CSS.escape(taskAddress(id))}"]`)?.getBoundingClientRect()
  return !!row && row.top >= 0 && row.bottom <= innerHeight
}

let last: Notice | undefined

/** What somebody has done to a task shows in its row, unless that stands where nobody looks: then a notice says it. */
async function tellUnlessSeen(task: Task, show: () => Promise<Notice>) {
  if (isInView(task)) return
  const notice = await show()
  last?.dismiss()
  last = notice
}
const withoutConnection = () => {} // the notice may not have loaded: it is done all the same

/** In a list that is sorted by name, a new task may come to stand anywhere. */
export const tellOfNewTask = (task: Task) =>
  void tellUnlessSeen(task, async () => {
    const { showTaskCreatedToast } = await import('#client/tasks/shared/showTaskCreatedToast.tsx')
    return showTaskCreatedToast(task)
  }).catch(withoutConnection)

/** With another status a task goes to another section, or out of the list. */
export const tellOfNewStatus = (task: Task, status: NewStatus) =>
  void tellUnlessSeen(task, async () => {
    const { showStatusToast } = await import('#client/tasks/rows/showStatusToast.tsx')
    return showStatusToast(task, status)
  }).catch(withoutConnection)
