import { createDialog } from '#client/ui/kit/createDialog.ts'

/** What can be asked about conversations, over any page. */
export type ChatDialog =
  | { asks: 'new message' }
  /** To somebody of another workspace. */
  | { asks: 'new conversation'; identifier?: string }
  | { asks: 'new channel'; sectionId?: string }
  /** A private channel for a few people. */
  | { asks: 'new group' }
  | { asks: 'channel settings' | 'appearance'; channelId: string }

/** Opens one of them. */
export const showChatDialog = createDialog<ChatDialog>(() => import('#client/chat/dialogs/ChatDialogs.tsx'))
