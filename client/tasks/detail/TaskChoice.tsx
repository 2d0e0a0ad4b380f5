import type { ComponentProps, ReactNode } from 'react'
import ChoiceMenu from '#client/ui/editors/ChoiceMenu.tsx'

interface TaskChoiceProps extends Omit<ComponentProps<typeof ChoiceMenu>, 'children'> {
  label: string
  canChange: boolean
  /** The value as it shows. */
  children: ReactNode
}

/** One of a few values, with a menu of all of them for whoever may change it. */
export function TaskChoice({ label, canChange, children, ...menu }: TaskChoiceProps) {
  if (!canChange) return children
  return (
    <ChoiceMenu {...menu}>
      <button type="button" className="task-property-value">
        <span className="sr-only">{label}: </span>
        {children || <span className="text-muted">–</span>}
      </button>
    </ChoiceMenu>
  )
}
