import { useDrafts } from '#client/email/drafts/useDrafts.ts'
import { Count } from '#client/ui/kit/Count.tsx'

/** How many mails somebody has begun in a mailbox. */
export default function DraftCount({ mailboxId }: { mailboxId: string }) {
  const { records } = useDrafts(mailboxId)
  return <Count value={records.length} />
}
