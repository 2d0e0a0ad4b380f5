import { createDialog } from '#client/ui/kit/createDialog.ts'
import type { Conversation } from '#common/chat/functions.ts'

/** Tells everyone in a conversation something that has a title. */
export const openPost = createDialog<{ channel: Conversation }>(
  () => import('#client/chat/dialogs/ChannelPostDialog.tsx'),
)
