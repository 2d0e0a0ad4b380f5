import { type DragEvent, useEffect, useRef, useState } from 'react'
import { type HierarchyDragPayload, readHierarchyDragPayload } from '#client/spaces/shared/hierarchyDrag.ts'
import { type AppDialogs, useAppDialogs } from '#client/ui/kit/useAppDialogs.ts'

/** Whoever waits this long over a closed row wants to see what is in it. */
export const HIERARCHY_DROP_EXPAND_DELAY_MS = 600

/** What is dropped is moved by this, which loads when something is first dragged over a row. */
type Moves = typeof import('#client/spaces/actions/moves.tsx')
const loadMoves = () => import('#client/spaces/actions/moves.tsx')

interface DropTarget {
  workspaceId: string
  /** Whether it can be dropped on this very row. */
  accepts: (payload: HierarchyDragPayload) => boolean
  onDrop: (payload: HierarchyDragPayload, moves: Moves, dialogs: AppDialogs) => unknown
  /** Opens the row, if it is closed and something in it could take what is dragged. */
  onExpand?: (payload: HierarchyDragPayload) => void
}

/** Lets a row take what is dragged onto it. Whatever comes from another workspace is refused. */
export function useHierarchyDrop({ workspaceId, accepts, onDrop, onExpand }: DropTarget) {
  const [dragged, setDragged] = useState<HierarchyDragPayload | null>(null)
  const dialogs = useAppDialogs()
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined)
  const stopWaiting = () => {
    clearTimeout(timer.current)
    timer.current = undefined
  }
  useEffect(() => () => clearTimeout(timer.current), [])

  function read(event: DragEvent) {
    const payload = readHierarchyDragPayload(event)
    return payload && (!payload.workspaceId || payload.workspaceId === workspaceId) ? payload : null
  }
  const take = (event: DragEvent) => {
    event.preventDefault()
    event.stopPropagation()
  }

  return {
    /** What would be dropped here now. */
    dragged,
    dropProps: {
      onDragOver(event: DragEvent) {
        const payload = read(event)
        if (!payload) return
        if (onExpand)
          timer.current ??= setTimeout(() => {
            stopWaiting()
            onExpand(payload)
          }, HIERARCHY_DROP_EXPAND_DELAY_MS)
        if (!accepts(payload)) return
        take(event)
        event.dataTransfer.dropEffect = 'move'
        if (!dragged) void loadMoves()
        setDragged(payload)
      },
      // Also when the drag ends here without a drop.
      onDragLeave({ currentTarget, relatedTarget }: DragEvent) {
        if (relatedTarget instanceof Node && currentTarget.contains(relatedTarget)) return
        stopWaiting()
        setDragged(null)
      },
      onDrop(event: DragEvent) {
        stopWaiting()
        setDragged(null)
        const payload = read(event)
        if (!payload?.id || !accepts(payload)) return
        take(event)
        void loadMoves().then(moves => onDrop(payload, moves, dialogs))
      },
    },
  }
}
