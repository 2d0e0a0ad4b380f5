import { BoardView } from '#client/tasks/BoardView.tsx'
import type { CountedStatus } from '#client/tasks/list/useListStatuses.ts'
import { useText } from '#client/tasks/my-tasks/copy.ts'
import type { ListedTasks } from '#client/tasks/rows/useSectionTasks.ts'
import { useBoardMoves } from '#client/tasks/useBoardMoves.ts'
import { ReadColumn } from '#client/tasks/views/board/ReadColumn.tsx'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { Button } from '#client/ui/kit/Button.tsx'

export interface MyBoardProps extends ListedTasks {
  columns: readonly CountedStatus[]
  onAdd?: (status: string) => void
}

/** Tasks of many lists as cards. */
export default function MyBoard({ columns, onAdd, ...tasks }: MyBoardProps) {
  const t = useText()
  return (
    <BoardView columns={columns} {...useBoardMoves()}>
      {column => (
        <ReadColumn key={column.status.value} column={column} {...tasks}>
          {onAdd && (
            <Button variant="ghost" size="sm" className="justify-start" onClick={() => onAdd(column.values[0] ?? '')}>
              <RiridaPlus size={16} />
              {t('Add Task')}
            </Button>
          )}
        </ReadColumn>
      )}
    </BoardView>
  )
}
