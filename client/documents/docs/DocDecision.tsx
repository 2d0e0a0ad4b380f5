import { useState } from 'react'
import { AskedText } from '#client/documents/docs/AskedText.tsx'
import { useText } from '#client/documents/docs/copy.ts'
import { decideDocApproval } from '#client/documents/docs/data.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { useAppDialogs } from '#client/ui/kit/useAppDialogs.ts'
import type { RecordOf } from '#common/core/records.ts'

interface DocDecisionProps {
  approval: RecordOf<'DocApproval'>
  /** Another text stands there than the one that it is about. */
  isOlder?: boolean
}

/** Lets whoever was asked approve a document, or reject it. */
export function DocDecision({ approval: { id }, isOlder = false }: DocDecisionProps) {
  const t = useText()
  const { confirm } = useAppDialogs()
  const [isSending, setIsSending] = useState(false)
  async function decide(status: 'approved' | 'rejected') {
    const about = {
      title: t('This is about an earlier text'),
      description: (
        <>
          {t('The document was changed since you were asked. What you decide is about the text before that.')}
          <AskedText approvalId={id} />
        </>
      ),
      confirmLabel: t(status === 'approved' ? 'Approve' : 'Reject'),
    }
    if (isOlder && !(await confirm(about))) return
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
