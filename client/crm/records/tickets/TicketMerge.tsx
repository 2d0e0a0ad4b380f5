/*
 * Lets somebody choose the ticket that another one is merged into, with cards of both to compare.
 * The first ticket is given by id and the second comes from the picker; each is loaded here as a
 * record of its own, because the request needs the revisions of both. The chosen ticket is drawn
 * by Target, which adds notices about it.
 */
import { useState } from 'react'
import { useRecord } from '#client/core/data/useRecord.ts'
import { CrmRecordPicker } from '#client/crm/records/shared/CrmRecordPicker.tsx'
import { useRecordLevel } from '#client/crm/records/shared/useRecordLevel.ts'
import { CompositionTicketCard } from '#client/crm/records/tickets/CompositionTicketCard.tsx'
import { useText } from '#client/crm/records/tickets/copy.ts'
import { mergeTicket } from '#client/crm/records/tickets/data.ts'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { useGovernanceWrite } from '#client/ui/requests/useGovernanceWrite.ts'
import type { RecordOf } from '#common/core/records.ts'
import { isTicketOver } from '#common/crm/records/recordLabels.ts'

/** Asks which ticket goes on when two are about the same. */
export default function TicketMerge({ record_id, onClose }: { record_id: string; onClose: () => void }) {
  const t = useText()
  const [target_id, setTargetId] = useState('')
  const { record: ticket } = useRecord('CrmRecord', record_id)
  const { record: target } = useRecord('CrmRecord', target_id)
  // Filed under the ticket that is merged away and closed, not under the one that goes on.
  const { request } = useGovernanceWrite('TICKET_COMPOSITION', record_id)
  // Saving waits for both records, which is what ticket! and target! rely on. Each revision is
  // that of the record loaded here, so the request says which state of both tickets was looked at.
  // The picker leaves out the ticket itself and those already merged elsewhere, so what is offered
  // is a ticket that still stands on its own. The notices in Target inform and play no part in
  // canSave.
  return (
    <FormDialog
      title={t('Merge into another ticket')}
      description={t('Review original versions while preserving independent conversations, files and permissions.')}
      saveLabel={t('Merge and close this one')}
      canSave={!!ticket && !!target}
      className="md:w-[520px]"
      request={request}
      save={() =>
        request.send(
          mergeTicket,
          { record_id, revision: ticket!.record_revision, target_id, target_revision: target!.record_revision },
          ticket!.title,
        )
      }
      onClose={onClose}
    >
      {ticket && <CompositionTicketCard label={t('This ticket')} ticket={ticket} />}
      <CrmRecordPicker
        kinds={['TICKET']}
        except={record_id}
        query={{ merged_into: null }}
        value={target_id}
        onChange={setTargetId}
        recordLabel={t('Ticket that goes on')}
        placeholder={t('Choose a ticket')}
      >
        {chosen => <Target ticket={chosen} />}
      </CrmRecordPicker>
    </FormDialog>
  )
}

/**
 * A component of its own because useRecordLevel is a hook and needs the chosen ticket, which
 * exists only inside the function given to the picker. Both notices can show at once: one is about
 * the rights of the person, the other about the status of the ticket.
 */
function Target({ ticket }: { ticket: RecordOf<'CrmRecord'> }) {
  const t = useText()
  const { canEdit } = useRecordLevel(ticket)
  return (
    <>
      <CompositionTicketCard label={t('Ticket that goes on')} ticket={ticket} />
      {!canEdit && (
        <Notice>{t('You may only read this ticket. To merge two, you have to be able to edit both.')}</Notice>
      )}
      {isTicketOver(ticket.status) && (
        <Notice>{t('Nobody works on this ticket any more. Open it again if there is still something to do.')}</Notice>
      )}
    </>
  )
}
