/*
 * Offers the calendar as a layout of a list.
 */
import type { ListLayout } from '#client/tasks/ListLayout.ts'
import { RiridaPlainCalendar } from '#client/ui/icons/RiridaPlainCalendar.ts'

export default {
  key: 'calendar',
  title: ['Calendar', 'تقویم', 'Takvim'],
  order: 30,
  icon: RiridaPlainCalendar,
  // The saved view of this type loads the same component, which therefore takes nothing but the
  // search.
  load: () => import('#client/tasks/views/calendar/SavedViewCalendar.tsx'),
} satisfies ListLayout
