import { lazyPage } from '#client/core/navigation/lazyPage.ts'

export const ConversationMenu = lazyPage(() => import('#client/chat/sidebar/ConversationMenu.tsx'), 'ConversationMenu')
