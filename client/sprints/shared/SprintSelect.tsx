import '#client/ui/kit/Select.css'
import '#client/ui/kit/Field.css'
import { useState } from 'react'
import { useText } from '#client/sprints/copy.ts'
import { useSprints } from '#client/sprints/shared/useSprints.ts'
import { SearchList } from '#client/ui/command/SearchList.tsx'
import { foldText, rateMatch } from '#client/ui/command/searchText.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { CheckGlyph, ChevronDownGlyph } from '#client/ui/kit/glyphs.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { Popover, PopoverContent, PopoverTrigger } from '#client/ui/kit/Popover.tsx'
import { formatDualCalendarDate } from '#common/calendar/dualCalendarDate.ts'
import type { RecordOf } from '#common/core/records.ts'
import { eligibleSprintsForTask } from '#common/sprints/scrumRules.ts'

type Sprint = RecordOf<'Sprint'>

interface SprintSelectProps {
  workspaceId?: string
  spaceId: string | null | undefined
  value?: string | null
  onChange: (sprint: Sprint | null) => void
  disabled?: boolean
  /** Looks like a value in place, as among the properties of a task. */
  isInPlace?: boolean
}

/** Where both days do not fit beside each other, each has a line. */
const daysOf = ({ start_date, end_date }: Sprint) =>
  [start_date, end_date].map(day => formatDualCalendarDate(day, '—').replaceAll(' ', '\u00a0')).join(' – ')

/** One of the sprints that a task of a space can be put in, or the backlog. */
export function SprintSelect({ workspaceId, spaceId, value, onChange, disabled, isInPlace }: SprintSelectProps) {
  const t = useText()
  const { records, isLoading, error, reload } = useSprints(spaceId, workspaceId)
  const [isOpen, setIsOpen] = useState(false)
  const [query, setQuery] = useState('')
  const chosen = records.find(({ id }) => id === value)
  const name = chosen?.name ?? t(value ? 'Selected sprint' : 'Backlog · no sprint')

  const wanted = foldText(query)
  const isWanted = ({ name, start_date, end_date }: Sprint) =>
    rateMatch(foldText(`${name} ${start_date} ${end_date}`), wanted) > 0
  const found = eligibleSprintsForTask(records, spaceId, value ?? '').filter(isWanted)
  function open(next: boolean) {
    setIsOpen(next)
    setQuery('')
  }
  return (
    <Popover open={isOpen} onOpenChange={open}>
      <PopoverTrigger>
        <button
          type="button"
          disabled={disabled || !spaceId}
          className={isInPlace ? 'task-property-value' : 'rd-field rd-select-trigger'}
        >
          <span className="sr-only">{t('Sprint')}: </span>
          <bdi className={value ? 'truncate' : 'truncate text-muted'}>{name}</bdi>
          {!isInPlace && <ChevronDownGlyph className="rd-select-arrow" />}
        </button>
      </PopoverTrigger>
      <PopoverContent aria-label={t('Sprint')} className="w-[min(360px,calc(100vw-2rem))]">
        {error ? (
          <Notice
            tone="danger"
            action={
              <Button size="sm" variant="link" onClick={reload}>
                {t('Retry')}
              </Button>
            }
          >
            {t('Could not load sprints.')}
          </Notice>
        ) : (
          <SearchList<Sprint | null>
            label={t('Sprint')}
            placeholder={t('Search sprints')}
            query={query}
            onQueryChange={setQuery}
            // What somebody looks for stands first.
            options={query ? found : [null, ...found]}
            keyOf={sprint => sprint?.id ?? ''}
            isChosen={sprint => (sprint?.id ?? '') === (value ?? '')}
            onChoose={sprint => {
              onChange(sprint)
              open(false)
            }}
            empty={t(isLoading ? 'Loading…' : 'No matching sprints')}
          >
            {sprint => (
              <>
                <span className="min-w-0 flex-1">
                  <bdi className="block truncate">{sprint?.name ?? t('Backlog · no sprint')}</bdi>
                  {sprint && <span className="block type-caption text-muted">{daysOf(sprint)}</span>}
                </span>
                {(sprint?.id ?? '') === (value ?? '') && <CheckGlyph className="rd-menu-mark" />}
              </>
            )}
          </SearchList>
        )}
      </PopoverContent>
    </Popover>
  )
}
