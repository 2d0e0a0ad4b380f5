import { use, useMemo } from 'react'
import { CalendarContext } from '#client/core/text/useDates.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { createCalendarPeriods } from '#common/calendar/calendarPeriods.ts'
import { resolveCalendarSystem } from '#common/calendar/workSchedule.ts'

/** The calendar of the open workspace, or else that of the person's language. */
export function useWorkspaceCalendar() {
  const { language } = useLanguage()
  return resolveCalendarSystem(use(CalendarContext), language === 'fa')
}

/** The months and weeks of that calendar, written in the person's language. */
export function useCalendarPeriods() {
  const { language } = useLanguage()
  const system = useWorkspaceCalendar()
  return useMemo(() => createCalendarPeriods(language, system), [language, system])
}
