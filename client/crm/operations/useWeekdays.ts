import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useCalendarPeriods } from '#client/core/text/useWorkspaceCalendar.ts'
import { weekdayNames } from '#common/automations/describeAutomationSchedule.ts'

/** From Monday, which is 1, to Sunday, in the order in which the workspace's calendar has them. */
export function useWeekdays() {
  const { language } = useLanguage()
  const { weekStartsOn } = useCalendarPeriods()
  const names = weekdayNames(language)
  return names.map((_, at) => {
    const day = ((weekStartsOn + at + 6) % 7) + 1
    return { day, name: names[day - 1]! }
  })
}
