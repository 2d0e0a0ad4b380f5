/*
 * Lets people say which past meeting a task follows from, and approve the task as its outcome.
 * Meetings are looked up only while the select is open. Both the choice and the approval live in
 * the fields of the parent, and useNewWork lets a task with a meeting be saved only once it is
 * approved.
 */
import { useRecords } from '#client/core/data/useRecords.ts'
import { useMinute } from '#client/core/text/clock.ts'
import { CrmTime } from '#client/crm/foundation/shared/CrmValue.tsx'
import { useText } from '#client/crm/records/work/copy.ts'
import type { TypedWork } from '#client/crm/records/work/typedWork.ts'
import { CommandGroup, CommandItem } from '#client/ui/command/Command.tsx'
import { FoundSelect } from '#client/ui/command/FoundSelect.tsx'
import { useFinding } from '#client/ui/command/useFinding.ts'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'

interface SourceMeetingProps {
  fields: Pick<TypedWork, 'meeting' | 'approved'>
  onChange: (changes: Partial<TypedWork>) => void
}

/** So many show at once. */
const SHOWN = 20

/** The meeting in which people have agreed on a task. */
export function SourceMeeting({ fields: { meeting, approved }, onChange }: SourceMeetingProps) {
  const t = useText()
  const { text, isOpen, close, select } = useFinding()
  // Counted in whole minutes, so the query below stays the same between renders within a minute.
  const now = new Date(useMinute() * 60_000).toISOString()
  // Null asks for nothing. The range is one of texts: any ISO time of our era sorts after "0", so
  // it takes in all that began up to now.
  const found = useRecords(
    'Meeting',
    isOpen
      ? { where: [{ field: 'start_at', texts: ['0', now], isRange: true }], text, sort: '-start_at', limit: SHOWN }
      : null,
  )
  // An approval holds for one choice only. Whoever picks a meeting, or none, has to tick the box
  // anew.
  function choose(meeting: TypedWork['meeting']) {
    close()
    onChange({ meeting, approved: false })
  }
  // "No meeting" is offered only if there is one to take back and nothing is being searched for.
  return (
    <div className="flex flex-col gap-sm md:col-span-2">
      <FoundSelect
        {...select}
        from={found}
        label={t('Follow-up of a meeting; optional')}
        chosen={meeting?.name}
        placeholder="—"
        words={{ search: t('Search meetings'), none: t('No meeting fits.') }}
      >
        <CommandGroup>
          {meeting && !text && (
            <CommandItem value="none" onSelect={() => choose(null)}>
              {t('No meeting')}
            </CommandItem>
          )}
          {found.records.map(({ id, title, start_at }) => (
            <CommandItem key={id} value={id} onSelect={() => choose({ id, name: title })}>
              <bdi className="truncate">{title}</bdi>
              <small className="ms-auto text-muted">
                <CrmTime value={start_at} />
              </small>
            </CommandItem>
          ))}
        </CommandGroup>
      </FoundSelect>
      {meeting && (
        <Checkbox checked={approved} onCheckedChange={approved => onChange({ approved })}>
          {t('I approve this follow-up action and its selected assignees.')}
        </Checkbox>
      )}
    </div>
  )
}
