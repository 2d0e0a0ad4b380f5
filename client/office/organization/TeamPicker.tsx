import '#client/ui/kit/Field.css'
import { useState } from 'react'
import { useText } from '#client/office/organization/copy.ts'
import { CommandGroup, CommandItem } from '#client/ui/command/Command.tsx'
import { SearchSelect } from '#client/ui/command/SearchSelect.tsx'
import { CheckGlyph } from '#client/ui/kit/glyphs.tsx'

interface TeamPickerProps {
  teams: readonly { id: string; name: string }[]
  /** The ids of those that belong to the unit. */
  selected: readonly string[]
  onChange: (ids: string[]) => void
}

/** The teams of a unit, whose people may use what the unit may use. */
export function TeamPicker({ teams, selected, onChange }: TeamPickerProps) {
  const t = useText()
  const [isOpen, setIsOpen] = useState(false)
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
