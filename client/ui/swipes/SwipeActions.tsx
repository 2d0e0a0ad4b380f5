import './SwipeActions.css'
import type { RiridaIcon } from '#client/ui/icons/drawing/createIconComponent.tsx'
import type { SwipeSide } from '#client/ui/swipes/useRowSwipe.ts'

export interface SwipeAction {
  label: string
  /** The short text under the icon. */
  caption: string
  icon: RiridaIcon
  does: () => unknown
}

interface SwipeActionsProps {
  /** Where the row has moved to. */
  side: SwipeSide
  actions: Record<SwipeSide, readonly SwipeAction[]>
  disabled?: boolean
}

/** What shows beside a row that was pushed aside. It stands in a `.swipe-row`, before the `.swipe-surface` that moves. */
export const SwipeActions = ({ side, actions, disabled }: SwipeActionsProps) => (
  <div className="swipe-actions" data-side={side}>
    {actions[side].map(({ label, caption, icon: Icon, does }) => (
      <button key={label} type="button" aria-label={label} disabled={disabled} onClick={does}>
        <Icon size={18} />
        {caption}
      </button>
    ))}
  </div>
)
