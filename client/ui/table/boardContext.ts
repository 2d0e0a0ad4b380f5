import { createContext, use } from 'react'
import type { Placing } from '#client/ui/table/arrangeCards.ts'

export interface BoardPlace {
  id: string
  /** Is read out while somebody moves a card with the keyboard. */
  label: string
  /** How many cards belong there, whether they are read or not. */
  count: number
}

interface BoardState {
  /** What each column shows. It says so itself. */
  cards: Map<string, readonly { id: string }[]>
  placings: readonly Placing[]
  /** Somebody holds a card: what others do meanwhile shows when it is dropped, so that nothing moves away under it. */
  isHeld: boolean
  /** Whether the card that is being dragged can not be dropped there. */
  isClosedTo: (column: string) => boolean
}

export const BoardContext = createContext<BoardState | null>(null)

export function useBoard() {
  const board = use(BoardContext)
  if (!board) throw new Error('Columns of cards stand in a Board')
  return board
}
