import { useMemo } from 'react'
import { useTaskFieldEdits } from '#client/tasks/actions/useTaskFieldEdits.ts'
import { BoardColumn } from '#client/tasks/shared/BoardColumn.tsx'
import { BoardView } from '#client/tasks/shared/BoardView.tsx'
import { useTaskTable } from '#client/tasks/shared/TaskTable.tsx'
import type { FactsOfCard } from '#client/tasks/views/board/BoardCard.tsx'
import { buildLanes } from '#client/tasks/views/board/buildLanes.ts'
import type { RecordOf } from '#common/core/records.ts'
import { statusKey } from '#common/tasks/statusVocabulary.ts'

type Task = RecordOf<'Task'>

interface TaskBoardProps {
  /** In their order. */
  tasks: readonly Task[]
  /** The keys of the statuses in the order that somebody has given them. */
  statusOrder?: readonly string[]
  /** Judges by the task alone. */
  canDragTask?: (task: Task) => boolean
  /** What the cards say beside their titles, if not the usual. */
  Facts?: FactsOfCard
  /** A task has another status now. */
  onMoved?: () => void
}

/** These tasks as a board, from whichever lists they come: it stands in a `TaskTable` that knows `placeOf` them. */
export function TaskBoard({ tasks, statusOrder, canDragTask, Facts, onMoved }: TaskBoardProps) {
  const { placeOf } = useTaskTable()
  const save = useTaskFieldEdits()
  const lanes = useMemo(
    () => buildLanes(tasks, task => placeOf(task).statuses, statusOrder),
    [tasks, placeOf, statusOrder],
  )
  /** What the task's own list calls the status of a column. */
  const statusIn = (task: Task, key: string) =>
    placeOf(task).statuses.find(({ value }) => statusKey(value) === key)?.value
  return (
    <BoardView
      columns={lanes}
      canDragTask={canDragTask}
      canDropTaskInStatus={(task, key) => !!statusIn(task, key)}
      moveTask={async (task, key) => {
        if (await save(task, { status: statusIn(task, key) })) onMoved?.()
      }}
    >
      {lane => <BoardColumn key={lane.status.value} column={lane} tasks={lane.tasks} Facts={Facts} />}
    </BoardView>
  )
}
