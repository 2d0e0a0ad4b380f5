import type { ReactElement, ReactNode } from 'react'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuRadioGroup,
  DropdownMenuRadioItem,
  DropdownMenuSeparator,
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
  /** Further items, below the values. */
  more?: ReactNode
}

/** One of a few values. */
export default function ChoiceMenu({ value, options, onChange, more, children, ...layer }: ChoiceMenuProps) {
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
        {more && (
          <>
            <DropdownMenuSeparator />
            {more}
          </>
        )}
      </DropdownMenuContent>
    </DropdownMenu>
  )
}
