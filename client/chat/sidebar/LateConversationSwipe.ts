import { lazyPage } from '#client/core/navigation/lazyPage.ts'

export const ConversationSwipe = lazyPage(
  () => import('#client/chat/sidebar/ConversationSwipe.tsx'),
  'ConversationSwipe',
)
