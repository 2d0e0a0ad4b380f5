import { useState } from 'react'
import { useText } from '#client/tasks/fields/copy.ts'
import { OptionBadge } from '#client/tasks/fields/FieldValue.tsx'
import {
  Command,
  CommandEmpty,
  CommandGroup,
  CommandInput,
  CommandItem,
  CommandList,
} from '#client/ui/command/Command.tsx'
import type { LayerProps } from '#client/ui/editors/ChoiceMenu.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { CheckGlyph } from '#client/ui/kit/glyphs.tsx'
import { Popover, PopoverContent, PopoverTrigger } from '#client/ui/kit/Popover.tsx'

interface OptionMenuProps extends LayerProps {
  label: string
  options: readonly string[]
  selected: readonly string[]
  /** Otherwise a new choice takes the place of the old one. */
  isMultiple?: boolean
  onChange: (selected: string[]) => void
}

/** One of the options of a field, or several. */
export default function OptionMenu(props: OptionMenuProps) {
  const { label, options, selected, isMultiple, onChange, children, ...layer } = props
  const t = useText()
  const [ownOpen, setOwnOpen] = useState(false)
  const { open = ownOpen, onOpenChange = setOwnOpen } = layer
  // What a task has and the field no longer offers is there too, or nobody could take it away.
  const offered = [...new Set([...options, ...selected])]
  const isShort = offered.length < 8

  function toggle(option: string) {
    if (isMultiple)
      return onChange(selected.includes(option) ? selected.filter(other => other !== option) : [...selected, option])
    onOpenChange(false)
    if (!selected.includes(option)) onChange([option])
  }
  return (
    <Popover open={open} onOpenChange={onOpenChange}>
      <PopoverTrigger>{children}</PopoverTrigger>
      <PopoverContent aria-label={label} className="w-[240px]">
        <Command label={label}>
          {/* The keys of a few options are heard here too, without a field in the way. */}
          <div className={isShort ? 'sr-only' : undefined}>
            <CommandInput placeholder={t('Search')} inputMode={isShort ? 'none' : undefined} />
          </div>
          <CommandList label={label}>
            <CommandEmpty>{t('No matching options')}</CommandEmpty>
            <CommandGroup>
              {offered.map(option => (
                <CommandItem key={option} value={option} onSelect={() => toggle(option)}>
                  <OptionBadge option={option} options={options} />
                  {selected.includes(option) && <CheckGlyph className="rd-menu-mark ms-auto" />}
                </CommandItem>
              ))}
            </CommandGroup>
          </CommandList>
        </Command>
        {selected.length > 0 && (
          <Button
            variant="ghost"
            size="sm"
            onClick={() => {
              onOpenChange(false)
              onChange([])
            }}
          >
            {t('Clear')}
          </Button>
        )}
      </PopoverContent>
    </Popover>
  )
}
