import type { InteractionTab } from '#client/interactions/InteractionTab.ts'
import { isInForce } from '#common/interactions/terms.ts'

export default {
  key: 'people',
  title: ['People', 'افراد', 'Kişiler'],
  order: 20,
  isShown: isInForce,
  load: () => import('#client/interactions/people/PeopleTab.tsx'),
} satisfies InteractionTab
