import type { ReactElement, ReactNode } from 'react'
import { useText } from '#client/ui/editors/copy.ts'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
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
  /** Leaves it without a value. */
  onClear?: () => void
  /** Further items, below the values. */
  more?: ReactNode
}

/** One of a few values. */
export default function ChoiceMenu({ value, options, onChange, onClear, more, children, ...layer }: ChoiceMenuProps) {
  const t = useText()
  const canClear = !!onClear && !!value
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
        {(canClear || more) && <DropdownMenuSeparator />}
        {canClear && <DropdownMenuItem onSelect={onClear}>{t('Clear')}</DropdownMenuItem>}
        {more}
      </DropdownMenuContent>
    </DropdownMenu>
  )
}
