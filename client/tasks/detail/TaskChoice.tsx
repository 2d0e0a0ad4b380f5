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
      <button type="button" aria-label={label} className="task-property-value">
        {children}
      </button>
    </ChoiceMenu>
  )
}
