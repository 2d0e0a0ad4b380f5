import type { ReactElement, ReactNode } from 'react'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuRadioGroup,
  DropdownMenuRadioItem,
  DropdownMenuTrigger,
} from '#client/ui/kit/DropdownMenu.tsx'

export interface LayerProps {
  /** Missing where the layer itself knows whether it is open. */
  open?: boolean
  onOpenChange?: (open: boolean) => void
  /** The button that opens it. */
  children: ReactElement
}

interface ChoiceMenuProps extends LayerProps {
  value: string
  options: readonly { value: string; look: ReactNode }[]
  onChange: (value: string) => void
}

/** One of a few values. */
export default function ChoiceMenu({ value, options, onChange, children, ...layer }: ChoiceMenuProps) {
  return (
    <DropdownMenu {...layer}>
      <DropdownMenuTrigger>{children}</DropdownMenuTrigger>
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
