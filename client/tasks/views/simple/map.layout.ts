/*
 * Describes the map layout of a list as data; calling `load` imports the view itself.
 */
import type { ListLayout } from '#client/tasks/ListLayout.ts'
import { RiridaMap } from '#client/ui/icons/RiridaMap.ts'

export default {
  key: 'map',
  title: ['Map', 'نقشه', 'Harita'],
  order: 140,
  icon: RiridaMap,
  load: () => import('#client/tasks/views/simple/ListMapView.tsx'),
  hasNoSubtasks: true,
} satisfies ListLayout
