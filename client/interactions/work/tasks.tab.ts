import type { InteractionTab } from '#client/interactions/InteractionTab.ts'
import { isInForce } from '#common/interactions/terms.ts'

export default {
  key: 'tasks',
  title: ['Shared tasks', 'تسک‌های مشترک', 'Paylaşılan görevler'],
  order: 50,
  isShown: isInForce,
  load: () => import('#client/interactions/work/SharedTasksTab.tsx'),
} satisfies InteractionTab
