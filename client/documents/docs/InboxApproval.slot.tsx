import '#client/documents/docs/docs.css'
import type { ReactNode } from 'react'
import { Link } from 'react-router'
import { useRecord } from '#client/core/data/useRecord.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { AskedText } from '#client/documents/docs/AskedText.tsx'
import { useText } from '#client/documents/docs/copy.ts'
import { DocApprovalRow } from '#client/documents/docs/DocApprovalRow.tsx'
import type { Slots } from '#client/ui/frame/Slot.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'

/** A document that somebody is asked to approve, as it was when they were asked. */
export default function InboxApproval({ item, words }: Slots['InboxApproval']) {
  const { doc_id, approval_id } = item.metadata ?? {}
  if (item.type !== 'DOC_APPROVAL') return null
  if (typeof doc_id !== 'string' || typeof approval_id !== 'string') return words
  const workspaceId = item.source_workspace_id ?? undefined
  const asked = { docId: doc_id, approvalId: approval_id, workspaceId, words }
  return <AskedDoc key={approval_id} {...asked} isOver={item.awaits_decision === false} />
}

interface AskedDocProps {
  docId: string
  approvalId: string
  workspaceId?: string
  /** Stand there if the person can not open the document any more. */
  words: ReactNode
  /** Nobody waits for their decision any more. */
  isOver: boolean
}

function AskedDoc({ docId, approvalId, workspaceId, words, isOver }: AskedDocProps) {
  const t = useText()
  const { record: doc, ...read } = useRecord('Doc', docId, { workspaceId, projection: 'doc_list' })
  const { record: approval, isLoading, error } = useRecord('DocApproval', approvalId, { workspaceId })
  if (!doc || !approval) {
    const isKnown = !isLoading && !read.isLoading && !(error ?? read.error)
    return (
      <>
        {words}
        {isOver && isKnown && (
          <Notice>{t('This is over: the document is gone, or not open to you any more. Nobody waits for you.')}</Notice>
        )}
      </>
    )
  }
  return (
    <div className="doc-asked">
      <ul className="doc-approvals">
        <DocApprovalRow approval={approval} current={doc.revision} hasText />
      </ul>
      {doc.revision !== approval.revision && (
        <p className="text-muted">
          {t('It was changed since.')}{' '}
          <Link className="underline" to={createPageUrl('Docs', { doc_id: docId, workspace: workspaceId })}>
            {t('Show the text of now')}
          </Link>
        </p>
      )}
      <AskedText approvalId={approvalId} />
    </div>
  )
}
