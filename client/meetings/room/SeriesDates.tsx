import { useRecords } from '#client/core/data/useRecords.ts'
import { useText } from '#client/meetings/copy.ts'
import { useMeetingTime } from '#client/meetings/useMeetingTime.ts'
import { RiridaChevronDown } from '#client/ui/icons/RiridaChevronDown.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import type { RecordOf } from '#common/core/records.ts'

interface SeriesDatesProps {
  meeting: RecordOf<'Meeting'>
  onOpen: (meeting: RecordOf<'Meeting'>) => void
}

/** The other meetings of a series, of which each can be moved or left out. */
export function SeriesDates({ meeting, onOpen }: SeriesDatesProps) {
  const t = useText()
  const timeOf = useMeetingTime()
  const { records } = useRecords('Meeting', { query: { series_id: meeting.series_id }, sort: 'start_at', limit: 250 })
  return (
    <details className="meeting-fold">
      <summary>
        <RiridaChevronDown size={14} />
        {t('All dates · {0}', records.length)}
      </summary>
      <ul>
        {records.map(each => (
          <li key={each.id}>
            <Button
              variant="ghost"
              size="sm"
              aria-current={each.id === meeting.id ? 'date' : undefined}
              onClick={() => onOpen(each)}
            >
              {timeOf(each)}
            </Button>
          </li>
        ))}
      </ul>
    </details>
  )
}
