import { useState } from 'react'
import { useText } from '#client/documents/docs/copy.ts'
import { decideDocApproval } from '#client/documents/docs/data.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import type { RecordOf } from '#common/core/records.ts'

/** Lets whoever was asked approve a document, or reject it. */
export function DocDecision({ approval: { id } }: { approval: RecordOf<'DocApproval'> }) {
  const t = useText()
  const [isSending, setIsSending] = useState(false)
  async function decide(status: 'approved' | 'rejected') {
    setIsSending(true)
    await attempt(() => decideDocApproval({ approval_id: id, status }), {
      failed: t('Your decision was not saved'),
      done: t(status === 'approved' ? 'Document approved' : 'Document rejected'),
    })
    setIsSending(false)
  }
  return (
    <span className="flex gap-xs">
      <Button size="sm" variant="outline" disabled={isSending} onClick={() => void decide('rejected')}>
        {t('Reject')}
      </Button>
      <Button size="sm" variant="secondary" disabled={isSending} onClick={() => void decide('approved')}>
        {t('Approve')}
      </Button>
    </span>
  )
}
