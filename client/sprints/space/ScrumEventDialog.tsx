import { useRecords } from '#client/core/data/useRecords.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { FilterSelect } from '#client/planning/shared/FilterSelect.tsx'
import { useText } from '#client/sprints/copy.ts'
import { useScrumWords } from '#client/sprints/shared/useScrumWords.ts'
import { DocOfEvent } from '#client/sprints/space/DocOfEvent.tsx'
import { DayField } from '#client/ui/editors/DayField.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Textarea } from '#client/ui/kit/Textarea.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { joinFacts } from '#common/core/text/joinFacts.ts'
import { SCRUM_EVENT_STATES, SCRUM_EVENT_TYPES, type ScrumEvent } from '#common/sprints/records.ts'
import { todayInZone } from '#common/sprints/scrumRules.ts'

interface ScrumEventDialogProps {
  draft: ScrumEvent
  sprint: RecordOf<'Sprint'>
  /** Without an event the dialog is over. */
  onChange: (event?: ScrumEvent) => void
  onSave: () => Promise<unknown>
}

/** Plans an event of a sprint, or says what came out of it. */
export function ScrumEventDialog({ draft, sprint, onChange, onSave }: ScrumEventDialogProps) {
  const t = useText()
  const { types, states } = useScrumWords()
  const { state = 'recorded', date, notes } = draft
  const isTooEarly = state === 'recorded' && date > todayInZone(sprint.timezone)
  const isMissing = state === 'recorded' && !notes.trim()
  // Only what was planned can be called off.
  const offered = SCRUM_EVENT_STATES.filter(each => each !== 'cancelled' || draft.supersedes_id)
  return (
    <FormDialog
      title={t('Record Scrum event')}
      description={t('Plan an event or record its outcome.')}
      saveLabel={t('Save event')}
      canSave={!!date && !isTooEarly && !isMissing}
      save={onSave}
      onClose={() => onChange()}
    >
      <div className="grid grid-cols-2 gap-lg">
        <ChoiceField
          label={t('Event type')}
          value={draft.type}
          onChange={type => onChange({ ...draft, type })}
          options={SCRUM_EVENT_TYPES.map(type => [type, types[type]] as const)}
        />
        <ChoiceField
          label={t('Event state')}
          value={state}
          onChange={state => onChange({ ...draft, state })}
          options={offered.map(each => [each, states[each]] as const)}
        />
      </div>
      <DayField
        label={t('Date')}
        value={date}
        onChange={date => onChange({ ...draft, date })}
        error={isTooEarly ? t('An event has an outcome once its day has come.') : undefined}
      />
      <MeetingOfEvent value={draft.meeting_id} onChange={meeting_id => onChange({ ...draft, meeting_id })} />
      <DocOfEvent
        value={draft.doc_id}
        sprint={sprint}
        title={`${sprint.name} · ${types[draft.type]}`}
        onChange={doc_id => onChange({ ...draft, doc_id })}
      />
      <FormField
        label={t('Event outcome and next steps')}
        hint={isMissing ? t('Write down the outcome of the event.') : undefined}
      >
        <Textarea
          rows={4}
          maxLength={10_000}
          value={notes}
          onChange={event => onChange({ ...draft, notes: event.target.value })}
        />
      </FormField>
    </FormDialog>
  )
}

interface MeetingOfEventProps {
  value?: string | null
  onChange: (id: string | null) => void
}

/** In which of the person's meetings the team came together. */
function MeetingOfEvent({ value, onChange }: MeetingOfEventProps) {
  const t = useText()
  const { formatDate } = useDates()
  const { records, isLoading } = useRecords('Meeting', { sort: '-updated_date', limit: 1000 })
  const items = records.map(({ id, title, start_at }) => ({
    value: id,
    name: joinFacts([title, start_at && formatDate(start_at)]),
  }))
  return (
    <FilterSelect
      label={t('Link a meeting')}
      value={value ?? ''}
      all={t('No link')}
      isLoading={isLoading}
      groups={[{ items }]}
      onChange={id => onChange(id || null)}
    />
  )
}
