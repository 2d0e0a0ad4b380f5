import { createDialog } from '#client/ui/kit/createDialog.ts'
import type { Conversation } from '#common/chat/functions.ts'

/** Calls one of the people in a channel. */
export const openCallMember = createDialog<{ channel: Conversation }>(
  () => import('#client/chat/dialogs/CallMemberDialog.tsx'),
)
