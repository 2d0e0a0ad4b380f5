import { taskAddress } from '#client/tasks/shared/openTask.ts'
import type { RecordOf } from '#common/core/records.ts'

const loadNotice = () => import('#client/tasks/shared/showTaskCreatedToast.tsx')
let last: { dismiss: () => void } | undefined

/** In a list that is sorted by name, a new task may come to stand where nobody looks: then a notice leads to it. */
export function tellOfUnseenTask(task: RecordOf<'Task'>) {
  const row = document.querySelector(`a[href="${CSS.escape(taskAddress(task.id))}"]`)?.getBoundingClientRect()
  if (row && row.top >= 0 && row.bottom <= innerHeight) return
  void loadNotice().then(
    ({ showTaskCreatedToast }) => {
      last?.dismiss()
      last = showTaskCreatedToast(task)
    },
    () => {}, // without connection: the task is there all the same
  )
}
