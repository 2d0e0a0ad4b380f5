import { createContext, use } from 'react'
import type { CountedStatus } from '#client/tasks/list/useListStatuses.ts'
import type { Placing } from '#client/tasks/views/board/arrangeCards.ts'
import type { RecordOf } from '#common/core/records.ts'

interface Board {
  /** What each column shows. It says so itself. */
  cards: Map<string, readonly RecordOf<'Task'>[]>
  placings: readonly Placing[]
  /** Somebody holds a card: what others do meanwhile shows when it is dropped, so that nothing moves away under it. */
  isHeld: boolean
  /** Whether the card that is being dragged can not be dropped there. */
  isClosedTo: (column: CountedStatus) => boolean
}

export const BoardContext = createContext<Board | null>(null)

export function useBoard() {
  const board = use(BoardContext)
  if (!board) throw new Error('Columns of tasks stand in a BoardView')
  return board
}

/** Also tasks without a status have a column. */
export const columnId = ({ status }: CountedStatus) => `status:${status.value ?? ''}`
