import { useState } from 'react'
import { Link } from 'react-router'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { openDoc } from '#client/documents/shared/openDoc.ts'
import { useText } from '#client/sprints/copy.ts'
import { saveScrumEvent } from '#client/sprints/data.ts'
import { useScrumWords } from '#client/sprints/shared/useScrumWords.ts'
import { ScrumEventDialog } from '#client/sprints/space/ScrumEventDialog.tsx'
import { RiridaPencil } from '#client/ui/icons/RiridaPencil.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { Badge } from '#client/ui/kit/Badge.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import type { RecordOf } from '#common/core/records.ts'
import type { ScrumEvent } from '#common/sprints/records.ts'
import { currentScrumEvents, todayInZone } from '#common/sprints/scrumRules.ts'

interface ScrumEventsProps {
  sprint?: RecordOf<'Sprint'>
  canRecord: boolean
  /** Somebody writes about this sprint, and wants no other in its place meanwhile. */
  onHold: () => void
}

/** What the team of a sprint has met for, and what came out of it. */
export function ScrumEvents({ sprint, canRecord, onHold }: ScrumEventsProps) {
  const canMeet = useWorkspaceAccess().may('meet.manage')
  const t = useText()
  const { formatDate } = useDates()
  const { types, states } = useScrumWords()
  const [edited, setEdited] = useState<ScrumEvent>()
  function edit(event: ScrumEvent) {
    onHold()
    setEdited(event)
  }
  if (!sprint) return <p className="py-lg text-muted">{t('Events belong to a sprint. Plan the first one.')}</p>
  const events = currentScrumEvents(sprint.ceremonies).toSorted((one, other) => (one.date < other.date ? -1 : 1))
  const today = todayInZone(sprint.timezone)
  const first: ScrumEvent = {
    id: crypto.randomUUID(),
    type: events.some(({ type }) => type === 'planning') ? 'daily' : 'planning',
    state: 'recorded',
    date: today,
    notes: '',
  }
  return (
    <div className="grid gap-sm py-sm">
      {canRecord && (
        <div>
          <Button variant="secondary" onClick={() => edit(first)}>
            <RiridaPlus size={16} />
            {t('Add event')}
          </Button>
        </div>
      )}
      {!events.length && <p className="py-sm text-muted">{t('No events recorded yet.')}</p>}
      <ul>
        {events.map(event => {
          const { id, type, state = 'recorded', date, notes, meeting_id, doc_id } = event
          return (
            <li key={id} className="scrum-event">
              <div className="flex flex-wrap items-center gap-sm">
                <b>{types[type]}</b>
                <span className="text-muted">{formatDate(date)}</span>
                {state !== 'recorded' && <Badge variant="secondary">{states[state]}</Badge>}
                <span className="ms-auto flex items-center gap-xs">
                  {doc_id && (
                    <Button
                      size="sm"
                      variant="ghost"
                      onClick={() => openDoc({ id: doc_id, title: t('Event document') })}
                    >
                      {t('Open document')}
                    </Button>
                  )}
                  {meeting_id ? (
                    <Button asChild size="sm" variant="ghost">
                      <Link to={createPageUrl('Meet', { meeting: meeting_id })}>{t('Open meeting')}</Link>
                    </Button>
                  ) : (
                    canRecord &&
                    canMeet &&
                    state === 'planned' && (
                      <Button asChild size="sm" variant="secondary">
                        <Link to={createPageUrl('Meet', { scrum_sprint: sprint.id, scrum_event: id })}>
                          {t('Schedule meeting')}
                        </Link>
                      </Button>
                    )
                  )}
                  {canRecord && (
                    <RiridaIconButton
                      label={t('Change {0}', types[type])}
                      onClick={() => edit({ ...event, id: crypto.randomUUID(), supersedes_id: id })}
                    >
                      <RiridaPencil size={14} />
                    </RiridaIconButton>
                  )}
                </span>
              </div>
              {notes && (
                <p dir="auto" className="whitespace-pre-line">
                  {notes}
                </p>
              )}
            </li>
          )
        })}
      </ul>
      {edited && (
        <ScrumEventDialog
          draft={edited}
          sprint={sprint}
          onChange={setEdited}
          onSave={() => saveScrumEvent({ sprint_id: sprint.id, event: edited })}
        />
      )}
    </div>
  )
}
