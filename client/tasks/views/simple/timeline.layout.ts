/*
 * Describes the timeline layout, which is marked as having an order of its own; `load` imports its
 * view.
 */
import type { ListLayout } from '#client/tasks/ListLayout.ts'
import { RiridaRoadmap } from '#client/ui/icons/RiridaRoadmap.ts'

export default {
  key: 'timeline',
  title: ['Timeline', 'خط زمان', 'Zaman çizelgesi'],
  order: 110,
  icon: RiridaRoadmap,
  load: () => import('#client/tasks/views/simple/ListTimelineView.tsx'),
  hasNoSubtasks: true,
  hasOwnOrder: true,
} satisfies ListLayout
