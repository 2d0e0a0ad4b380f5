import type { InteractionTab } from '#client/interactions/InteractionTab.ts'

export default {
  key: 'overview',
  title: ['Overview', 'نمای کلی', 'Genel bakış'],
  order: 10,
  load: () => import('#client/interactions/terms/OverviewTab.tsx'),
} satisfies InteractionTab
