import '#client/ui/kit/Select.css'
import '#client/ui/kit/Field.css'
import { type ComponentProps, type KeyboardEvent, type ReactNode, useEffect, useRef, useState } from 'react'
import { Command, CommandEmpty, CommandInput, CommandList } from '#client/ui/command/Command.tsx'
import { ChevronDownGlyph } from '#client/ui/kit/glyphs.tsx'
import { Popover, PopoverContent, PopoverTrigger } from '#client/ui/kit/Popover.tsx'

interface SearchSelectProps extends Pick<ComponentProps<typeof Command>, 'filter'> {
  label: string
  /** What is chosen, as it shows while the list is closed. */
  shown: ReactNode
  /** What stands in the field for the search, and what says that nothing was found. */
  words: { search: string; none: string }
  /** For those who look elsewhere for what was typed, as the server does for what is not all here. */
  typed?: {
    text: string
    onChange: (text: string) => void
    /** The items are still those of what was typed before. Enter then waits for the others. */
    isLate?: boolean
  }
  /** Of the panel. */
  className?: string
  isOpen: boolean
  onOpenChange: (isOpen: boolean) => void
  /** It has closed. Whoever prevents what is usual then takes the focus elsewhere than back to the field. */
  onClosed?: (event: Event) => void
  /** The groups of items. */
  children: ReactNode
}

/** A select in which people search. */
export function SearchSelect(props: SearchSelectProps) {
  const { label, shown, words, typed, className, isOpen, onOpenChange, onClosed, children, ...command } = props
  const list = useRef<HTMLDivElement>(null)
  const [marked, setMarked] = useState('')
  const first = useRef<string | null>(null)
  useEffect(() => {
    if (!typed) return
    // What is found elsewhere comes late. The library would then mark none of it, or what stood there before.
    const value = list.current?.querySelector('[cmdk-item]')?.getAttribute('data-value') ?? null
    if (value && value !== first.current) setMarked(value)
    first.current = value
  }, [typed, children])
  const isLate = !!typed?.isLate
  const isAwaited = useRef(false)
  useEffect(() => {
    if (isLate || !isAwaited.current) return
    isAwaited.current = false
    list.current?.querySelector<HTMLElement>('[cmdk-item]:not([aria-disabled="true"])')?.click()
  }, [isLate])
  function awaitItems(event: KeyboardEvent) {
    isAwaited.current = isLate && event.key === 'Enter' && !event.nativeEvent.isComposing
    if (isAwaited.current) event.preventDefault()
  }
  return (
    <Popover open={isOpen} onOpenChange={onOpenChange}>
      <PopoverTrigger>
        <button
          type="button"
          // oxlint-disable-next-line jsx-a11y/prefer-tag-over-role, jsx-a11y/role-has-required-aria-props -- a select has no search, and the popover adds aria-controls
          role="combobox"
          aria-expanded={isOpen}
          aria-label={label}
          className="rd-field rd-select-trigger w-full"
        >
          {shown}
          <ChevronDownGlyph className="rd-select-arrow ms-auto" />
        </button>
      </PopoverTrigger>
      <PopoverContent aria-label={label} className={className} onCloseAutoFocus={onClosed}>
        <Command
          loop
          shouldFilter={!typed}
          onKeyDown={awaitItems}
          {...(typed && { value: marked, onValueChange: setMarked })}
          {...command}
        >
          <CommandInput placeholder={words.search} value={typed?.text} onValueChange={typed?.onChange} />
          <CommandList ref={list} label={label}>
            <CommandEmpty>{words.none}</CommandEmpty>
            {children}
          </CommandList>
        </Command>
      </PopoverContent>
    </Popover>
  )
}
