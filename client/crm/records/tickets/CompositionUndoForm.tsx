/*
 * Loads both tickets of a merge or split by id, shows them as cards and sends the undo once the
 * checkbox is ticked. The part is the ticket that was merged away or split off, and the request
 * carries its id and revision; the whole is only shown. When a merge is undone and the queue of
 * the part is gone, a new queue has to be chosen first, and it travels with the same request.
 */
import { useState } from 'react'
import { useRecord } from '#client/core/data/useRecord.ts'
import { MissingSetup } from '#client/crm/records/shared/MissingSetup.tsx'
import { useQueues } from '#client/crm/records/shared/useQueues.ts'
import { CompositionTicketCard } from '#client/crm/records/tickets/CompositionTicketCard.tsx'
import { useText } from '#client/crm/records/tickets/copy.ts'
import { type Composition, undoTicketComposition } from '#client/crm/records/tickets/data.ts'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { useGovernanceWrite } from '#client/ui/requests/useGovernanceWrite.ts'
import { isTicketOver } from '#common/crm/records/recordLabels.ts'

/** Takes a split or a merge back, once somebody has looked at what both tickets are now. */
export default function CompositionUndoForm(props: Composition & { onClose: () => void }) {
  const { operation, part_id, whole_id, onClose } = props
  const t = useText()
  const [isReviewed, setIsReviewed] = useState(false)
  const { record: part } = useRecord('CrmRecord', part_id)
  const { record: whole } = useRecord('CrmRecord', whole_id)
  // Both operations are filed under the part, the same record that save names in record_id.
  const { request } = useGovernanceWrite('TICKET_COMPOSITION', part_id)
  const isMerge = operation === 'MERGE'
  // Its own may have been archived while it was closed.
  const { queues, from } = useQueues()
  // Empty means that nothing is chosen yet, which blocks saving only while isQueueGone holds. The
  // choice is sent only in that case too.
  const [queue_id, setQueueId] = useState('')
  // Only a merge can need a new queue, and only if the part was still being worked on before it:
  // one that was already over then goes back to a state where the queue is not asked for. While
  // the queues load this stays false, or the list, still empty, would make each queue look gone.
  const isQueueGone =
    isMerge &&
    !!part &&
    !isTicketOver(part.status_before_merge) &&
    !from.isLoading &&
    !queues.some(({ id }) => id === part.queue_id)
  // The part! in save rests on canSave, which is false until the part is there. The whole is not
  // required, so the undo can also be sent without its card. With no queue left to choose from,
  // MissingSetup takes the place of the field and queue_id stays empty, which keeps saving
  // blocked.
  return (
    <FormDialog
      title={isMerge ? t('Undo the merge') : t('Undo the split')}
      description={
        isMerge
          ? t('The merged ticket opens again. Each keeps its notes, links and people.')
          : t('The ticket that was split off goes into the archive, with all that it holds.')
      }
      saveLabel={t('Apply reviewed undo')}
      canSave={!!part && isReviewed && (!isQueueGone || !!queue_id)}
      className="md:w-[520px]"
      request={request}
      save={() =>
        request.send(
          undoTicketComposition,
          { record_id: part_id, revision: part!.record_revision, operation, ...(isQueueGone && { queue_id }) },
          part!.title,
        )
      }
      onClose={onClose}
    >
      {part && <CompositionTicketCard label={isMerge ? t('Merged ticket') : t('Split off')} ticket={part} />}
      {whole && (
        <CompositionTicketCard label={isMerge ? t('Ticket that goes on') : t('Original ticket')} ticket={whole} />
      )}
      {isQueueGone &&
        (queues.length ? (
          <ChoiceField
            label={t('Queue')}
            hint={t('Its queue is no longer in use. Choose where it goes on.')}
            value={queue_id}
            options={queues.map(({ id, name }) => [id, name] as const)}
            onChange={setQueueId}
          />
        ) : (
          <MissingSetup kind="TICKET" from={from} />
        ))}
      <Checkbox checked={isReviewed} onCheckedChange={setIsReviewed}>
        {t('I reviewed the original cases and the reversal.')}
      </Checkbox>
    </FormDialog>
  )
}
