import type { ReactNode } from 'react'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuRadioGroup,
  DropdownMenuRadioItem,
  DropdownMenuTrigger,
} from '#client/ui/kit/DropdownMenu.tsx'

interface RecordChoiceProps {
  value: string | null | undefined
  options: readonly (readonly [value: string, label: string])[]
  onChoose: (value: string) => void
  /** The button that opens the menu. */
  children: ReactNode
}

/** A menu of the few values that something can have. */
export function RecordChoice({ value, options, onChoose, children }: RecordChoiceProps) {
  return (
    <DropdownMenu>
      <DropdownMenuTrigger>{children}</DropdownMenuTrigger>
      <DropdownMenuContent>
        <DropdownMenuRadioGroup value={value ?? ''} onValueChange={next => next !== value && onChoose(next)}>
          {options.map(([option, label]) => (
            <DropdownMenuRadioItem key={option} value={option}>
              <bdi>{label}</bdi>
            </DropdownMenuRadioItem>
          ))}
        </DropdownMenuRadioGroup>
      </DropdownMenuContent>
    </DropdownMenu>
  )
}
