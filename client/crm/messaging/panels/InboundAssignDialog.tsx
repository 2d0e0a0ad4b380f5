/*
 * Lets somebody choose the record that a conversation belongs to and sends that choice off. To
 * narrow the choice, the sender's number leads to the customers who have it, these to their
 * canonical customers, and those to the other customers under the same ones. The picker then
 * offers records of that whole group. Each query waits for the one before it by being given null
 * until there is something to ask.
 */
import { Fragment, useState } from 'react'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/crm/messaging/panels/copy.ts'
import { assignInbound } from '#client/crm/messaging/panels/data.ts'
import { CrmRecordPicker } from '#client/crm/records/shared/CrmRecordPicker.tsx'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { canonicalIdOf } from '#common/crm/customers/records.ts'
import { nameConversation } from '#common/inbox/quotes.ts'

interface InboundAssignDialogProps {
  conversation: RecordOf<'CrmConversation'>
  onClose: () => void
}

/** Asks to which record of a customer their texts belong. Repeating it does no harm. */
export default function InboundAssignDialog({ conversation, onClose }: InboundAssignDialogProps) {
  const t = useText()
  const { language } = useLanguage()
  // Empty until something is picked, and the dialog cannot be saved until then.
  const [record_id, setRecordId] = useState('')
  const { contact } = conversation
  // A conversation without a contact asks nothing, which leaves owners empty.
  const { records: owners } = useRecords(
    'CrmCustomer',
    contact ? { query: { contact_keys: contact }, limit: 20 } : null,
  )
  // Several owners may share one canonical customer, and the Set keeps that id once. If owners a
  // and b both lead to c, this is [c].
  const canonical = [...new Set(owners.map(canonicalIdOf))]
  const others = useRecords('CrmCustomer', canonical.length ? { query: { canonical_id: canonical }, limit: 100 } : null)
  // Records may hang on any customer of the group, so the canonical ids and those that point to
  // them go in together: with a and b under c, the picker searches c, a and b. When the list is
  // empty the picker gets no query at all, so it is not narrowed by customer.
  const customers = [...canonical, ...others.records.map(({ id }) => id)]
  return (
    <FormDialog
      title={t('Assign message to a record')}
      description={t(
        'The sender must match an active number on the record’s customer. The message inherits the destination record’s access.',
      )}
      saveLabel={t('Assign message')}
      canSave={!!record_id}
      save={() => assignInbound({ conversation_id: conversation.id, record_id })}
      onClose={onClose}
    >
      <blockquote>
        <bdi dir="ltr" className="font-medium">
          {contact ?? nameConversation(conversation, language)}
        </bdi>
        {owners.map(({ id, name }) => (
          <Fragment key={id}>
            {' · '}
            <bdi>{name}</bdi>
          </Fragment>
        ))}
        <p dir="auto" className="whitespace-pre-line ltr:text-left rtl:text-right">
          {conversation.last?.body}
        </p>
      </blockquote>
      <CrmRecordPicker
        kinds={['TICKET', 'LEAD', 'DEAL', 'QUOTE']}
        value={record_id}
        onChange={setRecordId}
        query={customers.length ? { customer_id: customers } : undefined}
        searchLabel={t('Find by title')}
      />
    </FormDialog>
  )
}
