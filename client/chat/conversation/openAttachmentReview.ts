import { createDialog } from '#client/ui/kit/createDialog.ts'
import type { Conversation } from '#common/chat/functions.ts'

export interface AttachmentReview {
  channel: Conversation
  parentMessageId?: string
  /** Files that lay in the editor before, by their ids. They stay there if the others are not wanted. */
  known: readonly string[]
  /** Is told while it shows them: they need not stand in the editor too. */
  onShown: (isShown: boolean) => void
}

/** Shows what somebody has pasted, to say something about it before it leaves. */
export const openAttachmentReview = createDialog<AttachmentReview>(
  () => import('#client/chat/conversation/AttachmentReviewSheet.tsx'),
)
