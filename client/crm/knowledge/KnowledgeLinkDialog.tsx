/*
 * Lets a person read a guidance's original document beside a ticket's title and then connect the
 * two. The source is loaded by the guidance's doc_id, and saving stays blocked until it has
 * arrived and the box is ticked. FormDialog receives both the request and the connect function, so
 * it can follow the sending that connect starts.
 */
import { useState } from 'react'
import { useRequest } from '#client/core/requests/useRequest.ts'
import { useText } from '#client/crm/knowledge/copy.ts'
import { connectKnowledge } from '#client/crm/knowledge/data.ts'
import { KnowledgeSourcePreview } from '#client/crm/knowledge/KnowledgeSourcePreview.tsx'
import { useKnowledgeSource } from '#client/crm/knowledge/useKnowledgeSource.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import type { RecordOf } from '#common/core/records.ts'

interface KnowledgeLinkDialogProps {
  guidance: RecordOf<'CrmKnowledge'>
  record: RecordOf<'CrmRecord'>
  onClose: () => void
}

/** Connects guidance with a ticket, once somebody has read both. */
export default function KnowledgeLinkDialog({ guidance, record, onClose }: KnowledgeLinkDialogProps) {
  const t = useText()
  // doc_revision is taken from the guidance record, whereas the preview shows the revision of the
  // loaded source.
  const { id: knowledge_id, doc_id, doc_revision } = guidance
  // The key joins both ids, so the same guidance on another ticket gets a key of its own.
  const request = useRequest('KNOWLEDGE_LINK', `${record.id} ${knowledge_id}`)
  const { answer: source, error, reload } = useKnowledgeSource(doc_id)
  const [isReviewed, setIsReviewed] = useState(false)
  async function connect() {
    // The toast waits for the send. A rejection skips it and passes on to the caller of connect,
    // since nothing is caught here.
    await request.send(connectKnowledge, { record_id: record.id, knowledge_id, doc_revision }, guidance.title)
    toast({ title: t('Original document connected to the ticket.') })
  }
  return (
    <FormDialog
      title={t('Connect guidance to support ticket')}
      description={t('This connection references the original Doc and keeps its permissions.')}
      saveLabel={t('Connect original document')}
      closeLabel={t('Close review')}
      canSave={!!source && isReviewed}
      request={request}
      save={connect}
      onClose={onClose}
      className="md:w-[560px]"
    >
      <ErrorNotice error={error} onRetry={reload} />
      {source && <KnowledgeSourcePreview doc_id={doc_id} source={source} guidance={guidance} />}
      <p dir="auto" className="font-medium">
        {record.title}
      </p>
      <Checkbox checked={isReviewed} onCheckedChange={setIsReviewed}>
        {t('I reviewed the current guidance and selected private ticket.')}
      </Checkbox>
    </FormDialog>
  )
}
