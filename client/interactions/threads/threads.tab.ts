import type { InteractionTab } from '#client/interactions/InteractionTab.ts'
import { isInForce } from '#common/interactions/terms.ts'

export default {
  key: 'threads',
  title: ['Conversations', 'گفتگوها', 'Sohbetler'],
  order: 30,
  isShown: interaction => isInForce(interaction) && interaction.capabilities.can_access_channel,
  load: () => import('#client/interactions/threads/ThreadsTab.tsx'),
} satisfies InteractionTab
