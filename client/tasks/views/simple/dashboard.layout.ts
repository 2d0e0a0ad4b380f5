import type { ListLayout } from '#client/tasks/ListLayout.ts'
import { RiridaDashboard } from '#client/ui/icons/RiridaDashboard.ts'

export default {
  key: 'dashboard',
  title: ['Metrics', 'شاخص‌ها', 'Ölçümler'],
  order: 100,
  icon: RiridaDashboard,
  load: () => import('#client/tasks/views/simple/ListMetricsView.tsx'),
  hasNoSubtasks: true,
  hasOwnOrder: true,
} satisfies ListLayout
