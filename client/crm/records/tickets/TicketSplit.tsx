/*
 * Takes a title and a description for a new ticket and sends them with the id of the one it is
 * split from. The text lives in a draft and not in plain state: the fields read from it and write
 * to it through update, and the same draft supplies the request that save sends. The card of the
 * first ticket is there to read while typing; nothing is copied from it into the fields.
 */
import { useRecord } from '#client/core/data/useRecord.ts'
import { CompositionTicketCard } from '#client/crm/records/tickets/CompositionTicketCard.tsx'
import { useText } from '#client/crm/records/tickets/copy.ts'
import { splitTicket } from '#client/crm/records/tickets/data.ts'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { Textarea } from '#client/ui/kit/Textarea.tsx'
import { DraftDialog } from '#client/ui/requests/DraftDialog.tsx'
import { useCrmDraft } from '#client/ui/requests/useCrmDraft.ts'

/** Asks what the second ticket is about that was hidden in the first. */
export default function TicketSplit({ record_id, onClose }: { record_id: string; onClose: () => void }) {
  const t = useText()
  const { record: ticket } = useRecord('CrmRecord', record_id)
  // The suffix keeps this draft apart from the merge of the same ticket, which uses the same kind
  // with the bare id. With the id in the key, each ticket has a draft of its own.
  const draft = useCrmDraft('TICKET_COMPOSITION', { title: '', description: '' }, `${record_id}:split`)
  const { fields, request, update } = draft
  // A title of nothing but spaces counts as empty and blocks saving. The trimming is for that
  // check alone: the title is sent as it was typed. Saving also waits for the ticket, though only
  // its id goes into the request, so nobody splits a ticket whose card is not there yet.
  return (
    <DraftDialog
      title={t('Split off a ticket')}
      description={t('It gets the same customer and people. This ticket stays as it is.')}
      saveLabel={t('Split')}
      canSave={!!ticket && !!fields.title.trim()}
      className="md:w-[520px]"
      draft={draft}
      save={() => request.send(splitTicket, { record_id, ...fields }, fields.title)}
      onClose={onClose}
    >
      {ticket && <CompositionTicketCard label={t('This ticket')} ticket={ticket} />}
      <FormField label={t('Title')}>
        <Input
          dir="auto"
          maxLength={200}
          value={fields.title}
          onChange={event => update('title', event.target.value)}
        />
      </FormField>
      <FormField label={t('Description')}>
        <Textarea
          dir="auto"
          rows={4}
          maxLength={20_000}
          value={fields.description}
          onChange={event => update('description', event.target.value)}
        />
      </FormField>
    </DraftDialog>
  )
}
