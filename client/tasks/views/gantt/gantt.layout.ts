/*
 * Describes the chart as a layout for lists, whose component is imported only when load is called.
 */
import type { ListLayout } from '#client/tasks/ListLayout.ts'
import { RiridaRoadmap } from '#client/ui/icons/RiridaRoadmap.ts'

export default {
  key: 'gantt',
  title: ['Gantt', 'گانت', 'Gantt'],
  order: 20,
  icon: RiridaRoadmap,
  load: () => import('#client/tasks/views/gantt/ListGantt.tsx'),
} satisfies ListLayout
