import type { ReactNode } from 'react'
import { useRecords } from '#client/core/data/useRecords.ts'
import { CalendarContext } from '#client/core/text/useDates.ts'

interface WorkspaceCalendarProps {
  workspaceId?: string
  children: ReactNode
}

/** Shows all dates within in the calendar that the workspace has chosen. */
export function WorkspaceCalendar({ workspaceId, children }: WorkspaceCalendarProps) {
  const { records } = useRecords('WorkspaceSchedule', workspaceId ? { limit: 1 } : null, { workspaceId })
  return <CalendarContext value={records[0]?.default_calendar ?? 'language'}>{children}</CalendarContext>
}
