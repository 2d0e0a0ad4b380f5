import type { SavedViewType } from '#client/tasks/views/SavedViewType.ts'
import { RiridaMap } from '#client/ui/icons/RiridaMap.ts'

export default {
  type: 'MAP',
  title: ['Map', 'نقشه', 'Harita'],
  description: [
    'See tasks with location data on a map.',
    'تسک‌های دارای مکان را روی نقشه ببینید.',
    'Konum bilgisi olan görevleri haritada görün.',
  ],
  icon: RiridaMap,
  load: () => import('#client/tasks/views/insight/SavedViewMap.tsx'),
  readsItself: true,
} satisfies SavedViewType
