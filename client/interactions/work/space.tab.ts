import type { InteractionTab } from '#client/interactions/InteractionTab.ts'
import { isInForce } from '#common/interactions/terms.ts'

export default {
  key: 'space',
  title: ['Shared space', 'فضای مشترک', 'Ortak alan'],
  order: 40,
  isShown: isInForce,
  load: () => import('#client/interactions/work/SharedSpaceTab.tsx'),
} satisfies InteractionTab
