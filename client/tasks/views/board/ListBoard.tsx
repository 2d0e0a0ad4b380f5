import { useState } from 'react'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { useTaskFieldEdits } from '#client/tasks/actions/useTaskFieldEdits.ts'
import { useText } from '#client/tasks/copy.ts'
import type { CountedStatus } from '#client/tasks/list/useListStatuses.ts'
import { NewTasks } from '#client/tasks/rows/TaskSection.tsx'
import { type ListedTasks, useSectionTasks } from '#client/tasks/rows/useSectionTasks.ts'
import { BoardColumn } from '#client/tasks/shared/BoardColumn.tsx'
import { BoardView } from '#client/tasks/shared/BoardView.tsx'
import { useTaskTable } from '#client/tasks/shared/TaskTable.tsx'
import { NewStatus } from '#client/tasks/views/board/NewStatus.tsx'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Skeleton } from '#client/ui/kit/Skeleton.tsx'
import type { RecordOf } from '#common/core/records.ts'

interface ListBoardProps {
  list: RecordOf<'List'>
  newest: ListedTasks['newest']
  columns: readonly CountedStatus[]
  canAddTasks: boolean
}

/** A list as a board. */
export default function ListBoard({ list, newest, columns, canAddTasks }: ListBoardProps) {
  const { statuses, level } = useTaskTable()
  const { canManageStatuses } = useWorkspaceAccess()
  const save = useTaskFieldEdits(level)
  return (
    <BoardView
      columns={columns}
      canDropTaskInStatus={(_, status) => statuses.some(({ value }) => value === status)}
      moveTask={(task, status) => save(task, { status })}
      end={
        canManageStatuses && canAddTasks && <NewStatus list={list} taken={columns.flatMap(({ values }) => values)} />
      }
    >
      {column => (
        <ListColumn
          key={column.status.value}
          listId={list.id}
          newest={newest}
          column={column}
          canAddTasks={canAddTasks}
        />
      )}
    </BoardView>
  )
}

interface ListColumnProps extends ListedTasks {
  column: CountedStatus
  canAddTasks: boolean
}

function ListColumn({ listId, newest, column, canAddTasks }: ListColumnProps) {
  const t = useText()
  const { values, count } = column
  const [isAdding, setIsAdding] = useState(false)
  const { tasks, isLoading, error, reload, loadMore } = useSectionTasks({ listId, newest, values, count })
  return (
    <BoardColumn column={column} tasks={tasks} loadMore={loadMore}>
      {!tasks.length && isLoading && <Skeleton className="h-16" />}
      {error && !tasks.length && (
        <p role="alert" className="task-group-problem">
          {localizeUiError(error)}
          <Button variant="link" size="sm" onClick={reload}>
            {t('Try again')}
          </Button>
        </p>
      )}
      {isAdding && <NewTasks listId={listId} status={values[0]} onClose={() => setIsAdding(false)} />}
      {canAddTasks && (
        <Button variant="ghost" size="sm" data-adds-task className="justify-start" onClick={() => setIsAdding(true)}>
          <RiridaPlus size={16} />
          {t('Add Task')}
        </Button>
      )}
    </BoardColumn>
  )
}
