import type { PolicyFields, PolicyOperation } from '#common/email/policies/records.ts'

/** What each editor of a hosted mailbox is given. None of them changes anything by itself: all ends in a review. */
export interface PolicyEditorProps {
  connectionId: string
  /** The mailbox is in use. What has been set can be ended in any case. */
  isActive: boolean
  /** Somebody has changed something here, so that an earlier review says nothing any more. */
  onChange: () => void
  onReview: (operation: PolicyOperation, fields?: PolicyFields) => void
}
