/*
 * Counts the coming meetings once for all who show them. The hook joins workspace, day and time
 * zone into a place, and openCounting returns the counting of that place or starts another.
 */
import { useSyncExternalStore } from 'react'
import { createCounting } from '#client/core/data/createCounting.ts'
import { useActiveWorkspaceId } from '#client/core/session/useActiveWorkspaceId.ts'
import { useToday } from '#client/core/text/clock.ts'
import { useTimeZone } from '#client/core/text/useTimeZone.ts'
import { getMeetingFigures } from '#client/dashboards/work/data.ts'

const countMeetings = (timeZone: string) =>
  createCounting(
    (isFresh, __onKnown) => getMeetingFigures({ timeZone, __fresh: isFresh, __onKnown }),
    ['Meeting', 'MeetingParticipant'],
  )

let open = { place: '', counting: countMeetings('UTC') }

function openCounting(place: string, timeZone: string) {
  // Only the latest place is kept. As long as it stays the same, so do subscribe and getSnapshot,
  // and React need not subscribe anew.
  if (open.place !== place) open = { place, counting: countMeetings(timeZone) }
  return open.counting
}

/** How many meetings the next days hold. */
export function useMeetingFigures() {
  const workspaceId = useActiveWorkspaceId()
  const timeZone = useTimeZone()
  // The day is not sent with the request, but as part of the place it starts a new count when the
  // date changes.
  const { subscribe, getSnapshot, reload } = openCounting([workspaceId, useToday(), timeZone].join(' '), timeZone)
  return { ...useSyncExternalStore(subscribe, getSnapshot), reload }
}
