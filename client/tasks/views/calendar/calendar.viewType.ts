/*
 * Describes the calendar as a type of saved view, with its title and description in English,
 * Persian and Turkish, in this order.
 */
import type { SavedViewType } from '#client/tasks/views/SavedViewType.ts'
import { RiridaPlainCalendar } from '#client/ui/icons/RiridaPlainCalendar.ts'

export default {
  type: 'CALENDAR',
  title: ['Calendar', 'تقویم', 'Takvim'],
  description: [
    'See dated tasks on a calendar. Undated tasks need dates to appear.',
    'تسک‌های تاریخ‌دار را روی تقویم ببینید. تسک‌های بی‌تاریخ برای دیده شدن به تاریخ نیاز دارند.',
    'Tarihli görevleri takvimde görün. Tarihsiz görevlerin görünmesi için tarih gerekir.',
  ],
  icon: RiridaPlainCalendar,
  // The layout of lists loads this component too, so a change to it shows in both places.
  load: () => import('#client/tasks/views/calendar/SavedViewCalendar.tsx'),
} satisfies SavedViewType
