import type { ListLayout } from '#client/tasks/shared/ListLayout.ts'
import { RiridaLocation } from '#client/ui/icons/RiridaLocation.ts'

export default {
  key: 'map',
  title: ['Locations', 'مکان‌ها', 'Konumlar'],
  order: 140,
  icon: RiridaLocation,
  load: () => import('#client/tasks/views/simple/ListMapView.tsx'),
  hasNoSubtasks: true,
} satisfies ListLayout
