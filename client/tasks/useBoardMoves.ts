import { useTaskFieldEdits } from '#client/tasks/actions/useTaskFieldEdits.ts'
import { useTaskTable } from '#client/tasks/TaskTable.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { statusKey } from '#common/tasks/statusVocabulary.ts'

/**
 * For a `BoardView`, also with tasks of many lists: a card can go where its task's own list has that status, and gets it as this
 * list writes it.
 */
export function useBoardMoves() {
  const { placeOf, level } = useTaskTable()
  const edit = useTaskFieldEdits(level)
  const statusIn = (task: RecordOf<'Task'>, status: string) =>
    placeOf(task).statuses.find(({ value }) => statusKey(value) === statusKey(status))?.value
  return {
    canDropTaskInStatus: (task: RecordOf<'Task'>, status: string) => !!statusIn(task, status),
    moveTask: (task: RecordOf<'Task'>, status: string) => edit(task, { status: statusIn(task, status) }),
  }
}
