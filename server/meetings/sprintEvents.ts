import type { RecordOf } from '#common/core/records.ts'
import type { ScrumEvent } from '#common/sprints/records.ts'
import { currentScrumEvents } from '#common/sprints/scrumRules.ts'
import type { Changing } from '#server/core/feature.ts'
import { eventTaken } from '#server/meetings/errors.ts'

type Meeting = RecordOf<'Meeting'>

const withMeeting = (events: ScrumEvent[] = [], event: string, meeting_id: string | null) => ({
  ceremonies: events.map(each => (each.id === event ? { ...each, meeting_id } : each)),
})

/** A planned event of a sprint is held in this meeting. Each has only one. */
export async function holdEvent(c: Changing, { id, scrum_sprint_id, scrum_event_id }: Meeting) {
  if (!scrum_sprint_id || !scrum_event_id) return
  await c.check('Sprint', scrum_sprint_id, 'EDIT')
  await c.asSystem.update('Sprint', scrum_sprint_id, ({ ceremonies }) => {
    const event = currentScrumEvents(ceremonies).find(event => event.id === scrum_event_id)
    if (event?.state !== 'planned' || event.meeting_id) throw eventTaken()
    return withMeeting(ceremonies, scrum_event_id, id)
  })
}

/** The last of the events that have replaced each other, beginning with this one. */
function newestOf(events: ScrumEvent[] = [], id: string): ScrumEvent | undefined {
  const next = events.find(event => event.supersedes_id === id)
  return next ? newestOf(events, next.id) : events.find(event => event.id === id)
}

/** The same for a meeting that was deleted for a while, if nobody has planned another one. */
export async function holdEventAgain(c: Changing, meeting: Meeting) {
  const { source_workspace_id, scrum_sprint_id: id, scrum_event_id } = meeting
  if (!id || !scrum_event_id) return
  const own = c.systemIn(source_workspace_id ?? '')
  const [sprint] = await own.list('Sprint', { query: { id } })
  const event = newestOf(sprint?.ceremonies, scrum_event_id)
  if (event && !event.meeting_id)
    await own.update('Sprint', id, ({ ceremonies }) => withMeeting(ceremonies, event.id, meeting.id))
}

/** The event can be held in another meeting. One that was corrected since names this one too. */
export async function releaseEvent(c: Changing, { id, source_workspace_id, scrum_sprint_id, scrum_event_id }: Meeting) {
  if (!scrum_sprint_id || !scrum_event_id) return
  const own = c.systemIn(source_workspace_id ?? '')
  const [sprint] = await own.list('Sprint', { query: { id: scrum_sprint_id } })
  if (sprint?.ceremonies?.some(event => event.meeting_id === id))
    await own.update('Sprint', sprint.id, ({ ceremonies = [] }) => ({
      ceremonies: ceremonies.map(event => (event.meeting_id === id ? { ...event, meeting_id: null } : event)),
    }))
}
