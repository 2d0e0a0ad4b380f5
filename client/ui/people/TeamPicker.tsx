/*
 * Lets several teams be ticked in a searchable dropdown whose closed face lists the names of the
 * chosen ones. The selection belongs to the caller, who gets a whole new array of ids on each
 * pick; just the open state is kept here.
 */
import '#client/ui/kit/Field.css'
import { useState } from 'react'
import { CommandGroup, CommandItem } from '#client/ui/command/Command.tsx'
import { SearchSelect } from '#client/ui/command/SearchSelect.tsx'
import { CheckGlyph } from '#client/ui/kit/glyphs.tsx'
import { useText } from '#client/ui/people/copy.ts'

interface TeamPickerProps {
  teams: readonly { id: string; name: string }[]
  /** Their ids. */
  selected: readonly string[]
  onChange: (ids: string[]) => void
}

/** Several teams, from a list that can be searched. */
export function TeamPicker({ teams, selected, onChange }: TeamPickerProps) {
  const t = useText()
  const [isOpen, setIsOpen] = useState(false)
  // Names follow the order of `teams`, not of picking. An id without a team is not shown, yet it
  // stays in what `onChange` passes on.
  const chosen = teams.filter(({ id }) => selected.includes(id))
  return (
    <div>
      <span className="rd-label">{t('Teams')}</span>
      <SearchSelect
        label={t('Teams')}
        shown={
          <bdi className="truncate">{chosen.length ? chosen.map(({ name }) => name).join(', ') : t('No teams')}</bdi>
        }
        words={{ search: t('Search teams'), none: t('No team fits.') }}
        isOpen={isOpen}
        onOpenChange={setIsOpen}
      >
        <CommandGroup>
          {teams.map(({ id, name }) => {
            // Picking toggles: from a and b, picking a gives b, and picking c gives a, b, c. The
            // id in the item's value keeps teams of the same name apart.
            const isChosen = selected.includes(id)
            return (
              <CommandItem
                key={id}
                value={`${name} ${id}`}
                onSelect={() => onChange(isChosen ? selected.filter(other => other !== id) : [...selected, id])}
              >
                <bdi className="truncate">{name}</bdi>
                {isChosen && <CheckGlyph className="rd-menu-mark ms-auto" />}
              </CommandItem>
            )
          })}
        </CommandGroup>
      </SearchSelect>
    </div>
  )
}
