import { use, useMemo, useState } from 'react'
import { CalendarContext } from '#client/core/text/useDates.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { type CalendarSystem, createCalendarPeriods } from '#common/calendar/calendarPeriods.ts'
import { resolveCalendarSystem } from '#common/calendar/workSchedule.ts'

/** The calendar of the open workspace, or else that of the person's language. */
export function useWorkspaceCalendar() {
  const { language } = useLanguage()
  return resolveCalendarSystem(use(CalendarContext), language === 'fa')
}

/** The calendar of something in which people pick days. Another choice than that of the workspace lasts until this changes. */
export function useCalendarMode() {
  const usual = useWorkspaceCalendar()
  const [chosen, choose] = useState({ usual, mode: usual })
  const mode = chosen.usual === usual ? chosen.mode : usual
  return [mode, (mode: CalendarSystem) => choose({ usual, mode })] as const
}

/** The months and weeks of the workspace's calendar, written in the person's language. */
export function useCalendarPeriods() {
  const { language } = useLanguage()
  const system = useWorkspaceCalendar()
  return useMemo(() => createCalendarPeriods(language, system), [language, system])
}
