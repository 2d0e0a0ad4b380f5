import type { ReactNode } from 'react'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuRadioGroup,
  DropdownMenuRadioItem,
  DropdownMenuTrigger,
} from '#client/ui/kit/DropdownMenu.tsx'

interface TaskChoiceProps {
  label: string
  canChange: boolean
  value: string
  options: readonly { value: string; look: ReactNode }[]
  onChange: (value: string) => void
  /** The value as it shows. */
  children: ReactNode
}

/** One of a few values, with a menu of all of them for whoever may change it. */
export function TaskChoice({ label, canChange, value, options, onChange, children }: TaskChoiceProps) {
  if (!canChange) return children
  return (
    <DropdownMenu>
      <DropdownMenuTrigger>
        <button type="button" aria-label={label} className="task-property-value">
          {children}
        </button>
      </DropdownMenuTrigger>
      <DropdownMenuContent>
        <DropdownMenuRadioGroup value={value} onValueChange={onChange}>
          {options.map(option => (
            <DropdownMenuRadioItem key={option.value} value={option.value}>
              {option.look}
            </DropdownMenuRadioItem>
          ))}
        </DropdownMenuRadioGroup>
      </DropdownMenuContent>
    </DropdownMenu>
  )
}
