import { useEffect, useMemo, useState } from 'react'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useIsConnected } from '#client/core/live/connection.ts'
import { writeSystemWidgetSnapshot } from '#client/core/native/systemWidgets.ts'
import type { WidgetAppearance } from '#client/core/native/widgetSnapshot.ts'
import { getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import { useMinute } from '#client/core/text/clock.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useTimeZone } from '#client/core/text/useTimeZone.ts'
import { useShellContext } from '#client/ui/frame/ShellContext.ts'
import { useWorkOverview } from '#client/ui/frame/useWorkOverview.ts'
import { buildSystemWidgetSummary } from '#client/widgets/buildSystemWidgetSummary.ts'
import { clockIn, instantIn } from '#common/core/text/timeZones.ts'
import { countInboxRows } from '#common/inbox/inboxRows.ts'
import { meetingSeriesKey } from '#common/meetings/meetingSeriesKey.ts'

const DAY_MS = 86_400_000
const MOST_MEETINGS = 50

const variables = {
  accent: '--rd-primary',
  surface: '--rd-surface',
  text: '--rd-text',
  muted: '--rd-text-muted',
  warning: '--rd-warning',
  info: '--rd-info',
  soft: '--rd-primary-soft',
}

/** The colours of the theme, as far as a widget can draw them. */
function readAppearance(): WidgetAppearance {
  const style = getComputedStyle(document.documentElement)
  const colors = Object.entries(variables).map(([name, variable]) => {
    const color = style.getPropertyValue(variable).trim()
    return [name, /^#[\da-f]{6}$/i.test(color) ? color : null]
  })
  return Object.fromEntries(colors) as WidgetAppearance
}

function useAppearance() {
  const [appearance, setAppearance] = useState(readAppearance)
  useEffect(() => {
    const follow = () => setAppearance(readAppearance())
    window.addEventListener('theme-changed', follow)
    return () => window.removeEventListener('theme-changed', follow)
  }, [])
  return appearance
}

/** When the person's meetings begin, from this morning on. Nothing while not all of today's are known. */
function useMeetingStarts(isWanted: boolean, email: string) {
  const timeZone = useTimeZone()
  const today = clockIn(timeZone, new Date(useMinute() * 60_000)).day
  const midnight = instantIn(timeZone, today, '00:00').getTime()
  const { records, hasMore, isLoading, error } = useRecords(
    'Meeting',
    isWanted
      ? {
          where: [{ field: 'start_at', texts: [new Date(midnight).toISOString(), ''], isRange: true }],
          sort: 'start_at',
          limit: MOST_MEETINGS,
        }
      : null,
  )
  const keys = [...new Set(records.map(meetingSeriesKey))]
  const declined = useRecords(
    'MeetingParticipant',
    keys.length ? { query: { user_email: email, meeting_id: keys, status: 'DECLINED' }, limit: MOST_MEETINGS } : null,
  )
  return useMemo(() => {
    const isWaiting = (isLoading && !records.length) || declined.isLoading
    if (!isWanted || isWaiting || error || declined.error) return null
    const isDeclined = new Set(declined.records.map(({ meeting_id }) => meeting_id))
    const starts = records
      .filter(meeting => !isDeclined.has(meetingSeriesKey(meeting)))
      .map(({ start_at }) => Date.parse(start_at ?? ''))
      .filter(start => !Number.isNaN(start))
    return hasMore && !(starts.at(-1)! >= midnight + DAY_MS) ? null : starts
  }, [isWanted, records, hasMore, isLoading, error, declined, midnight])
}

interface SystemWidgetSyncProps {
  /** Those that the person has placed, with commas between them. */
  kinds: string
  /** When they were asked for. */
  at: number
}

/** Writes what the placed widgets show, whenever some of it changes. What is shown here is current while there is a connection. */
export default function SystemWidgetSync({ kinds, at }: SystemWidgetSyncProps) {
  const { user, workspace } = useShellContext()!
  const { language } = useLanguage()
  const { loading, canAccessApp, canEditTasks } = useWorkspaceAccess()
  const appearance = useAppearance()
  const isReady = !!workspace && !loading
  const tasks = isReady && canAccessApp('home')
  const meetings = isReady && canAccessApp('meet')
  const calendar = isReady && canAccessApp('calendar')
  const create = tasks && canEditTasks

  const isConnected = useIsConnected()
  const [current, setCurrent] = useState(isConnected ? at : 0)
  if (isConnected && current !== at) setCurrent(at)

  const work = useWorkOverview(tasks && kinds.includes('today'))
  const stats = work.error ? undefined : work.overview?.stats
  const starts = useMeetingStarts(meetings && kinds.includes('meetings'), user.email.toLowerCase())
  const unread = useRecords(
    'InboxItem',
    kinds.includes('inbox') ? { query: { status: 'UNREAD' }, sort: '-told_at', limit: 100 } : null,
    { workspaceId: '' },
  )
  const isInboxKnown = kinds.includes('inbox') && !unread.error && (!unread.isLoading || unread.records.length > 0)
  const count = countInboxRows(unread.records)
  const partial = unread.hasMore

  useEffect(() => {
    if (!isReady || getActiveWorkspaceId() !== workspace.id) return void writeSystemWidgetSnapshot(null).catch(() => {})
    const snapshot = buildSystemWidgetSummary({
      language,
      timeZone: user.timezone,
      appearance,
      access: { tasks, meetings, calendar, create },
      tasks: stats ? { today: stats.today, overdue: stats.overdue, at: current } : null,
      meetings: starts && { starts, at: current },
      inbox: isInboxKnown ? { count, partial, at: current } : null,
    })
    writeSystemWidgetSnapshot(snapshot).catch(() => {}) // the next look tries again
  }, [
    kinds,
    at,
    isReady,
    workspace,
    language,
    user.timezone,
    appearance,
    tasks,
    meetings,
    calendar,
    create,
    stats,
    starts,
    isInboxKnown,
    count,
    partial,
    current,
  ])
  return null
}
