import { createDialog } from '#client/ui/kit/createDialog.ts'
import type { RecordOf } from '#common/core/records.ts'

/** Moves, copies or marks one copy of a sent mail. */
export const openSubmittedLocation = createDialog<{ outgoingId: string; locationId: string }>(
  () => import('#client/email/copies/SubmittedLocationAction.tsx'),
)

/** Shows something that was done on the mail server, and what has become of it since. */
export const openPathReview = createDialog<{ operation: RecordOf<'MailboxOperation'> }>(
  () => import('#client/email/copies/NativeEmailPathReview.tsx'),
)
