import '#client/ui/kit/Field.css'
import { useState } from 'react'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/office/organization/copy.ts'
import { CommandGroup, CommandItem } from '#client/ui/command/Command.tsx'
import { SearchSelect } from '#client/ui/command/SearchSelect.tsx'
import { CheckGlyph } from '#client/ui/kit/glyphs.tsx'
import { type OrganizationUnit, unitDisplayName } from '#common/office/units.ts'

interface UnitSelectProps {
  label: string
  units: readonly OrganizationUnit[]
  /** The id of a unit, or an empty text. */
  value: string
  /** What it says when no unit is chosen. */
  none: string
  onChange: (id: string) => void
}

/** One of the units, or none. */
export function UnitSelect({ label, units, value, none, onChange }: UnitSelectProps) {
  const t = useText()
  const { language } = useLanguage()
  const [isOpen, setIsOpen] = useState(false)
  const offered = units.filter(({ archived, id }) => !archived || id === value)
  const chosen = offered.find(({ id }) => id === value)
  const choose = (id: string) => {
    onChange(id)
    setIsOpen(false)
  }
  return (
    <div>
      <span className="rd-label">{label}</span>
      <SearchSelect
        label={label}
        shown={<bdi className="truncate">{chosen ? unitDisplayName(chosen, language) : none}</bdi>}
        words={{ search: t('Search units'), none: t('No unit fits. Try another name or code.') }}
        isOpen={isOpen}
        onOpenChange={setIsOpen}
      >
        <CommandGroup>
          <CommandItem value={none} onSelect={() => choose('')}>
            {none}
            {!chosen && <CheckGlyph className="rd-menu-mark ms-auto" />}
          </CommandItem>
          {offered.map(unit => {
            const name = unitDisplayName(unit, language)
            return (
              <CommandItem key={unit.id} value={`${name} ${unit.code}`} onSelect={() => choose(unit.id)}>
                <bdi className="truncate">{name}</bdi>
                <bdi dir="ltr" className="text-muted">
                  {unit.code}
                </bdi>
                {unit.id === value && <CheckGlyph className="rd-menu-mark ms-auto" />}
              </CommandItem>
            )
          })}
        </CommandGroup>
      </SearchSelect>
    </div>
  )
}
