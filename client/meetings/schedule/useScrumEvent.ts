/*
 * Turns a sprint and an event named in the address into an open scheduler with a prepared draft.
 * An effect waits for both parameters and the member directory, then starts the plan once for that
 * pair. The plan loads the sprint and its space, checks that the event can still be scheduled,
 * clears the address and opens the dialog. Whatever fails on the way ends in a toast, unless the
 * effect has been cleaned up by then.
 */
import { useEffect, useEffectEvent, useRef } from 'react'
import { useSearchParams } from 'react-router'
import { entities } from '#client/core/data/entities.ts'
import { getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { useText } from '#client/meetings/copy.ts'
import { openScheduler, type Scheduling } from '#client/meetings/shared/openScheduler.ts'
import { useScrumWords } from '#client/sprints/shared/useScrumWords.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { useMemberDirectory } from '#client/ui/people/useMemberDirectory.ts'
import { normalizeEmails } from '#common/access/principals.ts'
import { currentScrumEvents, normalizeConfig } from '#common/sprints/scrumRules.ts'

/** Opens the scheduler for the event of a sprint that the address names. */
export function useScrumEvent(onSaved: Scheduling['onSaved']) {
  const t = useText()
  const { types } = useScrumWords()
  const { members, isLoading } = useMemberDirectory()
  const [address, setAddress] = useSearchParams()
  const sprintId = address.get('scrum_sprint')
  const eventId = address.get('scrum_event')

  // As an effect event it reads the current members, words and onSaved without making them
  // dependencies, so that a change in them does not start the effect again.
  const plan = useEffectEvent(async (sprint_id: string, event_id: string, isHere: () => boolean) => {
    const sprint = await entities.Sprint.get(sprint_id)
    if (sprint.workspace_id !== getActiveWorkspaceId())
      throw new Error(t('Select the sprint workspace before scheduling this event.'))
    // The event must still be planned and have no meeting yet, or a second one could be scheduled
    // for it from an old link.
    const event = currentScrumEvents(sprint.ceremonies).find(({ id, state }) => id === event_id && state === 'planned')
    if (!event || event.meeting_id) throw new Error(t('Reload the sprint before scheduling this event.'))
    const space = await entities.Space.get(sprint.space_id)
    // This has to come before the address is cleared: clearing it changes the effect's
    // dependencies, and the cleanup then turns isHere false.
    if (!isHere()) return
    const { product_owner_email, scrum_master_email, team_emails } = normalizeConfig(space.scrum)
    setAddress({}, { replace: true })
    // A daily event gets 15 minutes, any other type 60. The agenda is the event's notes, else the
    // sprint's goal.
    openScheduler({
      scrum: { sprint_id, event_id },
      draft: {
        title: `${sprint.name} · ${types[event.type]}`,
        agenda: event.notes || sprint.goal || '',
        start_date: event.date,
        duration_minutes: event.type === 'daily' ? 15 : 60,
        ...(sprint.timezone && { timezone: sprint.timezone }),
        // Some of the team may have left the workspace.
        invitees: normalizeEmails([product_owner_email, scrum_master_email, ...team_emails]).filter(invited =>
          members.some(({ email }) => email === invited),
        ),
      },
      onSaved,
    })
  })

  // Holds the pair last taken up. It is a ref, so noting it causes no render.
  const handled = useRef('')
  useEffect(() => {
    const key = `${sprintId}:${eventId}`
    if (!sprintId || !eventId || isLoading || handled.current === key) return
    handled.current = key
    let isHere = true
    plan(sprintId, eventId, () => isHere).catch(
      (error: unknown) => isHere && toast({ variant: 'destructive', title: localizeUiError(error) }),
    )
    return () => void (isHere = false)
  }, [sprintId, eventId, isLoading])
}
