import { createDialog } from '#client/ui/kit/createDialog.ts'

/** Puts a copy of a sent mail into a folder of its mail server. */
export const openSentCopy = createDialog<{ outgoingId: string }>(
  () => import('#client/email/shared/SentCopyReview.tsx'),
)
