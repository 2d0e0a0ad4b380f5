import { useRecord } from '#client/core/data/useRecord.ts'
import { useText } from '#client/crm/messaging/conversations/copy.ts'
import { makeConversationTicket } from '#client/crm/messaging/conversations/data.ts'
import { useKnownCustomer } from '#client/crm/messaging/conversations/useKnownCustomer.ts'
import { CustomerField } from '#client/crm/records/shared/fields/CustomerField.tsx'
import { MissingSetup } from '#client/crm/records/shared/MissingSetup.tsx'
import { useQueues } from '#client/crm/records/shared/useQueues.ts'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { DraftDialog } from '#client/ui/requests/DraftDialog.tsx'
import { useCrmDraft } from '#client/ui/requests/useCrmDraft.ts'
import { useReview } from '#client/ui/requests/useReview.ts'
import type { RecordOf } from '#common/core/records.ts'

interface TicketOfConversationProps {
  conversation: RecordOf<'CrmConversation'>
  onMade?: (ticket: RecordOf<'CrmRecord'>) => void
  onClose: () => void
}

/** Makes a ticket of a conversation. Its customer is who it was last time, who has that number, or whoever is chosen or added. */
export default function TicketOfConversation({ conversation, onMade, onClose }: TicketOfConversationProps) {
  const t = useText()
  const { id, label, phone, inbox_id } = conversation
  const known = useKnownCustomer(id)
  const { record: inbox } = useRecord('CrmInbox', inbox_id ?? undefined)
  const { queues, from } = useQueues()
  const queue = queues.find(({ id }) => id === inbox?.queue_id) ?? queues[0]
  const draft = useCrmDraft('CONVERSATION_TICKET', { title: '', customer_id: known, queue_id: queue?.id ?? '' }, id)
  const { title, customer_id, queue_id } = draft.fields
  const [isReviewed, setIsReviewed] = useReview(title, customer_id, queue_id)
  return (
    <DraftDialog
      title={t('Create original support ticket')}
      saveLabel={t('Create original support ticket')}
      canSave={isReviewed && !!title.trim() && !!customer_id && !!queue_id}
      draft={draft}
      save={async () => {
        const ticket = await draft.request.send(makeConversationTicket, { conversation_id: id, ...draft.fields }, title)
        onMade?.(ticket)
      }}
      onClose={onClose}
    >
      <FormField label={t('Support ticket title')}>
        <Input dir="auto" maxLength={200} value={title} onChange={event => draft.update('title', event.target.value)} />
      </FormField>
      <CustomerField
        value={customer_id}
        onChange={next => draft.update('customer_id', next)}
        newcomer={{ PERSON: label, COMPANY: '', phone }}
      />
      {queues.length > 0 ? (
        <ChoiceField
          label={t('Support queue')}
          value={queue_id}
          onChange={next => draft.update('queue_id', next)}
          options={queues.map(({ id, name }) => [id, name] as const)}
        />
      ) : (
        <MissingSetup kind="TICKET" from={from} />
      )}
      <Checkbox checked={isReviewed} onCheckedChange={setIsReviewed}>
        {t('I reviewed this original visitor conversation and support queue.')}
      </Checkbox>
    </DraftDialog>
  )
}
