import { type KeyboardEvent, type ReactElement, type ReactNode, useRef, useState } from 'react'
import { flushSync } from 'react-dom'
import { useText } from '#client/ui/editors/copy.ts'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuLabel,
  DropdownMenuRadioGroup,
  DropdownMenuRadioItem,
  DropdownMenuSeparator,
  DropdownMenuTrigger,
} from '#client/ui/kit/DropdownMenu.tsx'
import { wordsOf } from '#common/core/words.ts'

export interface LayerProps {
  /** Missing where the layer itself knows whether it is open. */
  open?: boolean
  onOpenChange?: (open: boolean) => void
  /** The button that opens it. */
  children: ReactElement
}

interface ChoiceMenuProps extends LayerProps {
  value: string
  /** With a `name` for each, the menu shows only those that match what somebody types. */
  options: readonly { value: string; look: ReactNode; name?: string }[]
  onChange: (value: string) => void
  /** Leaves it without a value. */
  onClear?: () => void
  /** Further items, below the values. */
  more?: ReactNode
}

const fold = (text: string) => wordsOf(text).join(' ')

/** One of a few values. */
export default function ChoiceMenu({ value, options, onChange, onClear, more, children, ...layer }: ChoiceMenuProps) {
  const t = useText()
  const canClear = !!onClear && !!value
  const [typed, setTyped] = useState('')
  const content = useRef<HTMLDivElement>(null)
  const hasNames = options.every(({ name }) => name)
  const shown = options.filter(({ name = '' }) => !typed || fold(name).includes(fold(typed)))

  function filter(event: KeyboardEvent) {
    const { key, ctrlKey, metaKey, altKey, nativeEvent } = event
    // A space chooses the value, unless it goes on with a name such as "In progress".
    const isLetter = Array.from(key).length === 1 && (key !== ' ' || !!typed) && !ctrlKey && !metaKey && !altKey
    if (!hasNames || nativeEvent.isComposing || !(isLetter || (key === 'Backspace' && typed))) return
    event.preventDefault() // the menu would only jump to an item
    // At once, since the next letter may come before the next frame. Enter then takes the first.
    flushSync(() => setTyped(isLetter ? typed + key : Array.from(typed).slice(0, -1).join('')))
    const first = content.current?.querySelector<HTMLElement>('[role="menuitemradio"]')
    ;(first ?? content.current)?.focus()
  }
  return (
    <DropdownMenu
      {...layer}
      onOpenChange={isOpen => {
        setTyped('')
        layer.onOpenChange?.(isOpen)
      }}
    >
      <DropdownMenuTrigger>{children}</DropdownMenuTrigger>
      <DropdownMenuContent ref={content} onKeyDown={filter}>
        {typed && (
          <DropdownMenuLabel aria-live="polite">
            <bdi>{typed}</bdi>
          </DropdownMenuLabel>
        )}
        <DropdownMenuRadioGroup value={value} onValueChange={onChange}>
          {shown.map(option => (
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
