import { useState } from 'react'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useMinute } from '#client/core/text/clock.ts'
import { CrmTime } from '#client/crm/foundation/shared/CrmValue.tsx'
import { crmErrorMessage } from '#client/crm/foundation/shared/requests/crmErrorMessage.ts'
import { useText } from '#client/crm/records/work/copy.ts'
import type { TypedWork } from '#client/crm/records/work/typedWork.ts'
import { CommandGroup, CommandItem } from '#client/ui/command/Command.tsx'
import { SearchSelect } from '#client/ui/command/SearchSelect.tsx'
import { useSettled } from '#client/ui/command/useSettled.ts'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'

interface SourceMeetingProps {
  fields: Pick<TypedWork, 'meeting' | 'approved'>
  onChange: (changes: Partial<TypedWork>) => void
}

/** So many fit into the list. Others are found by their titles. */
const SHOWN = 20

/** The meeting in which people have agreed on a task. */
export function SourceMeeting({ fields: { meeting, approved }, onChange }: SourceMeetingProps) {
  const t = useText()
  const [isOpen, setIsOpen] = useState(false)
  const [text, setText] = useState('')
  const wanted = useSettled(text.trim())
  const now = new Date(useMinute() * 60_000).toISOString()
  const { records, isLoading, error } = useRecords(
    'Meeting',
    isOpen
      ? {
          where: [{ field: 'start_at', texts: ['0', now], isRange: true }],
          text: wanted,
          sort: '-start_at',
          limit: SHOWN,
        }
      : null,
  )
  function choose(meeting: TypedWork['meeting']) {
    setIsOpen(false)
    setText('')
    onChange({ meeting, approved: false })
  }
  return (
    <div className="flex flex-col gap-sm md:col-span-2">
      <div>
        <span className="rd-label">{t('Follow-up of a meeting; optional')}</span>
        <SearchSelect
          label={t('Follow-up of a meeting; optional')}
          shown={meeting ? <bdi className="truncate">{meeting.name}</bdi> : <span className="text-muted">—</span>}
          words={{
            search: t('Search meetings'),
            none: error ? crmErrorMessage(error) : isLoading ? t('Loading…') : t('No meeting fits.'),
          }}
          typed={{ text, onChange: setText }}
          isOpen={isOpen}
          onOpenChange={setIsOpen}
        >
          <CommandGroup>
            {meeting && !wanted && (
              <CommandItem value="none" onSelect={() => choose(null)}>
                {t('No meeting')}
              </CommandItem>
            )}
            {records.map(({ id, title, start_at }) => (
              <CommandItem key={id} value={id} onSelect={() => choose({ id, name: title })}>
                <bdi className="truncate">{title}</bdi>
                <small className="ms-auto text-muted">
                  <CrmTime value={start_at} />
                </small>
              </CommandItem>
            ))}
          </CommandGroup>
        </SearchSelect>
      </div>
      {meeting && (
        <Checkbox checked={approved} onCheckedChange={approved => onChange({ approved })}>
          {t('I approve this follow-up action and its selected assignees.')}
        </Checkbox>
      )}
    </div>
  )
}
