/*
 * Offers a searchable popover of lists by which a dashboard is narrowed. The chosen id belongs to
 * the caller: it comes in as value and goes out through onChange, while only the open state is
 * kept here.
 */
import { useState } from 'react'
import { useText } from '#client/dashboards/work/copy.ts'
import { Command, CommandEmpty, CommandInput, CommandItem, CommandList } from '#client/ui/command/Command.tsx'
import { useListNames } from '#client/ui/destination/useListNames.ts'
import { RiridaPlainTasks } from '#client/ui/icons/RiridaPlainTasks.ts'
import { Chip } from '#client/ui/kit/Chip.tsx'
import { Popover, PopoverContent, PopoverTrigger } from '#client/ui/kit/Popover.tsx'
import { byName } from '#common/core/byName.ts'

interface ListChoiceProps {
  /** A list, or "" for all. */
  value: string
  /**
   * Gets the id of the list, or "" when all lists are chosen.
   */
  onChange: (list: string) => void
}

/** Narrows a dashboard to the tasks of one list. */
export function ListChoice({ value, onChange }: ListChoiceProps) {
  const t = useText()
  const names = useListNames()
  const [isOpen, setIsOpen] = useState(false)
  // An id that the names do not hold, for instance while they are still loading, shows as "…" and
  // not as "All lists", because the dashboard is narrowed all the same.
  const shown = value ? t('List: {0}', names.get(value) ?? '…') : t('All lists')
  const choose = (list: string) => {
    setIsOpen(false)
    onChange(list)
  }
  // Items carry the id as value and the name as keyword, so that two lists with the same name
  // remain separate choices.
  return (
    <Popover open={isOpen} onOpenChange={setIsOpen}>
      <PopoverTrigger>
        <Chip aria-pressed={!!value} aria-label={shown} className="max-w-[240px]">
          <RiridaPlainTasks size={14} aria-hidden />
          <span className="truncate">{shown}</span>
        </Chip>
      </PopoverTrigger>
      <PopoverContent aria-label={t('List')} align="end">
        <Command loop>
          <CommandInput placeholder={t('Search')} />
          <CommandList label={t('List')}>
            <CommandEmpty>{t('Nothing found.')}</CommandEmpty>
            <CommandItem value="" keywords={[t('All lists')]} onSelect={() => choose('')}>
              {t('All lists')}
            </CommandItem>
            {[...names]
              .map(([id, name]) => ({ id, name }))
              .toSorted(byName)
              .map(({ id, name }) => (
                <CommandItem key={id} value={id} keywords={[name]} onSelect={() => choose(id)}>
                  <bdi className="truncate">{name}</bdi>
                </CommandItem>
              ))}
          </CommandList>
        </Command>
      </PopoverContent>
    </Popover>
  )
}
