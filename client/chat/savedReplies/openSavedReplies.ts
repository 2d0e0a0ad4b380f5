import { createDialog } from '#client/ui/kit/createDialog.ts'

/** Offers what the person has saved, to write it in a conversation. */
export const openSavedReplies = createDialog<{ channelId: string }>(
  () => import('#client/chat/savedReplies/SavedRepliesDialog.tsx'),
)
