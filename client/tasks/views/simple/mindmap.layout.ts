/*
 * Describes the mind map layout of a list as data, and imports its view when `load` is called.
 */
import type { ListLayout } from '#client/tasks/ListLayout.ts'
import { RiridaNetwork } from '#client/ui/icons/RiridaNetwork.ts'

export default {
  key: 'mindmap',
  title: ['Mind map', 'نقشهٔ ذهنی', 'Zihin haritası'],
  order: 180,
  icon: RiridaNetwork,
  load: () => import('#client/tasks/views/simple/ListMindMapView.tsx'),
  hasNoSubtasks: true,
} satisfies ListLayout
