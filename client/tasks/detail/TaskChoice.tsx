import type { ComponentProps, ReactNode } from 'react'
import ChoiceMenu from '#client/ui/editors/ChoiceMenu.tsx'

interface TaskChoiceProps extends Omit<ComponentProps<typeof ChoiceMenu>, 'children'> {
  label: string
  /** The value in words. */
  spoken: string
  canChange: boolean
  /** The value as it shows. */
  children: ReactNode
}

/** One of a few values, with a menu of all of them for whoever may change it. */
export function TaskChoice({ label, spoken, canChange, children, ...menu }: TaskChoiceProps) {
  if (!canChange) return children
  return (
    <ChoiceMenu {...menu}>
      <button type="button" aria-label={`${label} ${spoken}`.trim()} className="task-property-value">
        {children}
      </button>
    </ChoiceMenu>
  )
}
