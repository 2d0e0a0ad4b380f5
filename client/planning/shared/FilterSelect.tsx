/*
 * Draws a labelled select with search, whose first entry stands for all. The chosen value belongs
 * to the parent; only whether the list is open is kept here.
 */
import '#client/ui/kit/Field.css'
import { useState } from 'react'
import { useText } from '#client/planning/copy.ts'
import { CommandGroup, CommandItem } from '#client/ui/command/Command.tsx'
import { SearchSelect } from '#client/ui/command/SearchSelect.tsx'

interface Item {
  value: string
  name: string
}

interface FilterSelectProps {
  label: string
  /** "" for all. */
  value: string
  /** What all is called. */
  all: string
  /** What there is to choose is on its way. */
  isLoading?: boolean
  groups: readonly { title?: string; items: readonly Item[] }[]
  onChange: (value: string) => void
}

/** Narrows a report to one of many people or places, among which people search. */
export function FilterSelect({ label, value, all, isLoading, groups, onChange }: FilterSelectProps) {
  const t = useText()
  const [isOpen, setIsOpen] = useState(false)
  // Stays undefined for "" and for a value that is in no group. The label then shows "…" while
  // choices load, after that "Not open to you" for a value without an item, and the name of all
  // for "".
  const chosen = groups.flatMap(({ items }) => items).find(item => item.value === value)
  // The command item gets "all" in place of an empty value, but onChange still hands "" to the
  // parent. The name is a keyword, so that people find an item by it and not just by its value.
  const draw = ({ value, name }: Item) => (
    <CommandItem
      key={value}
      value={value || 'all'}
      keywords={[name]}
      onSelect={() => {
        setIsOpen(false)
        onChange(value)
      }}
    >
      <bdi className="truncate">{name}</bdi>
    </CommandItem>
  )
  return (
    <div>
      <span aria-hidden className="rd-label">
        {label}
      </span>
      <SearchSelect
        label={label}
        shown={<bdi className="truncate">{chosen?.name ?? (isLoading ? '…' : value ? t('Not open to you') : all)}</bdi>}
        words={{ search: t('Search'), none: t('Nothing found.') }}
        isOpen={isOpen}
        onOpenChange={setIsOpen}
      >
        {draw({ value: '', name: all })}
        {groups.map(
          ({ title, items }) =>
            items.length > 0 && (
              <CommandGroup key={title ?? items[0]!.value} heading={title}>
                {items.map(draw)}
              </CommandGroup>
            ),
        )}
      </SearchSelect>
    </div>
  )
}
