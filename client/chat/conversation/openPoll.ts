import { createDialog } from '#client/ui/kit/createDialog.ts'

/** Asks a question to all who read a conversation. */
export const openPoll = createDialog<{ channelId: string; parentMessageId?: string }>(
  () => import('#client/chat/dialogs/DecisionPollDialog.tsx'),
)
