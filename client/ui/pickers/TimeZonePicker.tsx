import './TimeZonePicker.css'
import { useMemo, useState } from 'react'
import { SearchList } from '#client/ui/command/SearchList.tsx'
import { foldText } from '#client/ui/command/searchText.ts'
import { useFormField } from '#client/ui/kit/FormField.tsx'
import { CheckGlyph, ChevronDownGlyph } from '#client/ui/kit/glyphs.tsx'
import { Popover, PopoverContent, PopoverTrigger } from '#client/ui/kit/Popover.tsx'
import { useText } from '#client/ui/pickers/copy.ts'
import { browserTimeZone, listTimeZones, timeZoneLabel } from '#common/core/text/timeZones.ts'

interface TimeZonePickerProps {
  /** The name of a time zone, or nothing. */
  value: string
  onChange: (zone: string) => void
  /** The instant that is meant, if it is not now: clocks are put forward and back. */
  at?: string
  /** Those that can not be chosen. */
  without?: readonly string[]
}

/** A field with a time zone, out of all that there are. The device's own stands first, and is marked. */
export function TimeZonePicker({ value, onChange, at, without = [] }: TimeZonePickerProps) {
  const t = useText()
  const [isOpen, setIsOpen] = useState(false)
  const [query, setQuery] = useState('')
  const here = browserTimeZone()
  const zones = useMemo(() => (isOpen ? zonesFrom(here, at) : []), [isOpen, here, at])
  const words = foldText(query).split(' ')
  const options = zones.filter(({ zone, text }) => !without.includes(zone) && words.every(word => text.includes(word)))

  function open(next: boolean) {
    setIsOpen(next)
    setQuery('')
  }

  return (
    <Popover open={isOpen} onOpenChange={open}>
      <PopoverTrigger>
        <button
          type="button"
          // oxlint-disable-next-line jsx-a11y/prefer-tag-over-role, jsx-a11y/role-has-required-aria-props -- a select has no search, and the popover adds aria-controls
          role="combobox"
          aria-expanded={isOpen}
          aria-haspopup="dialog"
          className="rd-field time-zone-trigger"
          {...useFormField()}
        >
          <span className="truncate">
            {value ? (
              <bdi dir="ltr">{timeZoneLabel(value, instantOf(at))}</bdi>
            ) : (
              <span className="text-muted">{t('Not set')}</span>
            )}
          </span>
          <ChevronDownGlyph />
        </button>
      </PopoverTrigger>
      <PopoverContent className="time-zone-content" aria-label={t('Timezone')}>
        <SearchList
          label={t('Timezone')}
          placeholder={t('Search timezones...')}
          query={query}
          onQueryChange={setQuery}
          options={options}
          keyOf={({ zone }) => zone}
          isChosen={({ zone }) => zone === value}
          onChoose={({ zone }) => {
            onChange(zone)
            open(false)
          }}
          empty={t('No timezone found.')}
        >
          {({ zone, label }) => (
            <>
              <bdi dir="ltr" className="truncate">
                {label}
              </bdi>
              {zone === here && <span className="time-zone-here">{t('Device')}</span>}
              {zone === value && <CheckGlyph className="rd-menu-mark" />}
            </>
          )}
        </SearchList>
      </PopoverContent>
    </Popover>
  )
}

const instantOf = (at?: string) => (at ? new Date(at) : new Date())

function zonesFrom(here: string, at?: string) {
  return [...new Set([here, ...listTimeZones()])].map(zone => {
    const label = timeZoneLabel(zone, instantOf(at))
    return { zone, label, text: foldText(label) }
  })
}
