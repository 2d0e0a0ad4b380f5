/*
 * Keeps the draft of a new task or meeting, works out whether it can be saved, and makes it. The
 * list, its priorities and the check of the time are derived from the draft on each render. make
 * builds the request and leaves the sending to the callback it is given; a task goes through
 * addWithFields on the way, a meeting does not. If something was made, a toast links to it.
 */
import { Link } from 'react-router'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { useTaskBackground } from '#client/core/tasks/useTaskBackground.ts'
import { useTaskPriorities } from '#client/core/tasks/useTaskPriorities.ts'
import { useMinute } from '#client/core/text/clock.ts'
import { textIn, useText } from '#client/crm/records/work/copy.ts'
import { noWork, toNewWork, type TypedWork } from '#client/crm/records/work/typedWork.ts'
import { taskAddress } from '#client/tasks/shared/openTask.ts'
import { useRequiredFields } from '#client/tasks/shared/useRequiredFields.ts'
import { usePlaces } from '#client/ui/destination/usePlaces.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { ToastAction } from '#client/ui/feedback/ToastAction.tsx'
import { useCrmDraft } from '#client/ui/requests/useCrmDraft.ts'
import type { AnswerOf } from '#common/core/functions.ts'
import { browserTimeZone } from '#common/core/text/timeZones.ts'
import type { createConnectedWork, NewWork } from '#common/crm/records/work/functions.ts'
import { LONGEST_WORK } from '#common/crm/records/work/longestWork.ts'
import { zonedToUtc } from '#common/meetings/zonedToUtc.ts'

type Made = AnswerOf<typeof createConnectedWork>

/** What somebody types for a new task or meeting of a record, what they can choose from, and how it is made. */
export function useNewWork(record_id: string, subject: string, first: Partial<TypedWork> = {}) {
  // What the caller gives goes over the empty defaults, so it needs to name only the fields that
  // differ.
  const draft = useCrmDraft('CONNECTED_WORK', { ...noWork, ...first }, subject)
  const { kind, title, list_id, start_date, start_time, duration_minutes, meeting, approved } = draft.fields
  const isMeeting = kind === 'Meeting'
  /** The clock by which they read all meetings. */
  const timezone = useAuth().user?.timezone || browserTimeZone()
  const now = useMinute() * 60_000
  // Only meetings can be too late; a task may start in the past. In a zone three hours ahead of
  // UTC, 09:00 is 06:00 UTC, so it is too late from 06:01 UTC on.
  const isTooLate = isMeeting && !!start_date && zonedToUtc(start_date, start_time, timezone).getTime() < now

  // Undefined if nothing is chosen yet or the list is archived; a task cannot be saved then.
  const list = usePlaces().lists.find(({ id, is_archived }) => id === list_id && !is_archived)
  const priorities = useTaskPriorities({ list_id, space_id: list?.space_id })
  /** Another list may not have the one that was chosen. */
  const priority = priorities.find(({ value }) => value === draft.fields.priority)?.value ?? ''
  const addWithFields = useRequiredFields({ workspaceId: getActiveWorkspaceId(), listId: list?.id })

  // An empty length and 0 fail here just like one that is too long for the kind.
  const hasLength = !!duration_minutes && duration_minutes <= LONGEST_WORK[kind]
  // A meeting needs a day and a time that has not passed. A task needs a list and, if it follows
  // from a meeting, the approval.
  const isPlaced = isMeeting ? !!start_date && !isTooLate : !!list && (!meeting || approved)
  async function make(send: (work: NewWork) => Promise<Made | undefined>) {
    // Sends the priority that the list really has, or an empty text, in place of the one in the
    // draft.
    const work = { record_id, ...toNewWork({ ...draft.fields, priority }, timezone) }
    // addWithFields takes several titles and answers with one result for each; here there is one,
    // hence the first.
    const made = await (isMeeting ? send(work) : addWithFields([title], (_, fields) => send({ ...work, ...fields }))[0])
    if (made) showCreated(made, title)
    return !!made
  }
  // The length counts only with a start date: a task without a day can be saved even if its
  // duration is empty.
  return {
    draft,
    list,
    priorities,
    priority,
    timezone,
    isTooLate,
    canSave: !!title.trim() && isPlaced && (!start_date || hasLength),
    /** False if nothing came of it. */
    make,
  }
}

/**
 * Runs after the answer has come, outside of rendering, and so takes its texts from textIn.
 */
function showCreated(made: Made, title: string) {
  const t = textIn()
  toast({
    title: made.kind === 'Task' ? t('Task created and connected.') : t('Meeting created and connected.'),
    description: title,
    action: <OpenCreated {...made} />,
  })
}

/**
 * Links to what was made by its kind: a task by its own address, a meeting through the Meet page
 * with its id.
 */
function OpenCreated({ kind, id }: Made) {
  const t = useText()
  const taskModalBackground = useTaskBackground()
  return (
    <ToastAction asChild>
      {kind === 'Task' ? (
        <Link to={taskAddress(id)} state={{ taskModalBackground }}>
          {t('Open')}
        </Link>
      ) : (
        <Link to={createPageUrl('Meet', { meeting: id })}>{t('Open')}</Link>
      )}
    </ToastAction>
  )
}
