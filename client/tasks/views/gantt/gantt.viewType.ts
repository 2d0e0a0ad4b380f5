/*
 * Describes the chart as a type of saved view, with its texts in English, Persian and Turkish. The
 * component is imported when load is called.
 */
import type { SavedViewType } from '#client/tasks/views/SavedViewType.ts'
import { RiridaRoadmap } from '#client/ui/icons/RiridaRoadmap.ts'

export default {
  type: 'GANTT',
  title: ['Gantt', 'گانت', 'Gantt'],
  description: [
    'See task dates and durations along a timeline.',
    'تاریخ‌ها و مدت تسک‌ها را روی خط زمان ببینید.',
    'Görevlerin tarihlerini ve sürelerini bir zaman çizelgesinde görün.',
  ],
  icon: RiridaRoadmap,
  load: () => import('#client/tasks/views/gantt/SavedViewGantt.tsx'),
} satisfies SavedViewType
