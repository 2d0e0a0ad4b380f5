import type { ListLayout } from '#client/tasks/ListLayout.ts'
import { RiridaActivity } from '#client/ui/icons/RiridaActivity.ts'

export default {
  key: 'activity',
  title: ['Activity', 'فعالیت', 'Etkinlik'],
  order: 120,
  icon: RiridaActivity,
  load: () => import('#client/tasks/views/simple/ListActivityView.tsx'),
  hasNoSubtasks: true,
  hasOwnOrder: true,
} satisfies ListLayout
