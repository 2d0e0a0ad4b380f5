import { useState } from 'react'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { BoardView } from '#client/tasks/BoardView.tsx'
import { useText } from '#client/tasks/copy.ts'
import type { CountedStatus } from '#client/tasks/list/useListStatuses.ts'
import type { ListLayoutProps } from '#client/tasks/ListLayout.ts'
import { NewTasks } from '#client/tasks/rows/TaskSection.tsx'
import { useBoardMoves } from '#client/tasks/useBoardMoves.ts'
import { NewStatus } from '#client/tasks/views/board/NewStatus.tsx'
import { ReadColumn } from '#client/tasks/views/board/ReadColumn.tsx'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { Button } from '#client/ui/kit/Button.tsx'

/** A list as a board. */
export default function ListBoard({ list, search, newest, columns, canAddTasks }: ListLayoutProps) {
  const { canManageStatuses } = useWorkspaceAccess()
  const moves = useBoardMoves()
  return (
    <BoardView
      columns={columns}
      {...moves}
      end={
        canManageStatuses && canAddTasks && <NewStatus list={list} taken={columns.flatMap(({ values }) => values)} />
      }
    >
      {column => (
        <ReadColumn key={column.status.value} listId={list.id} where={search.where} newest={newest} column={column}>
          {canAddTasks && <NewCard listId={list.id} column={column} />}
        </ReadColumn>
      )}
    </BoardView>
  )
}

function NewCard({ listId, column }: { listId: string; column: CountedStatus }) {
  const t = useText()
  const [isAdding, setIsAdding] = useState(false)
  return (
    <>
      {isAdding && <NewTasks listId={listId} status={column.values[0]} onClose={() => setIsAdding(false)} />}
      <Button variant="ghost" size="sm" data-adds-task className="justify-start" onClick={() => setIsAdding(true)}>
        <RiridaPlus size={16} />
        {t('Add Task')}
      </Button>
    </>
  )
}
