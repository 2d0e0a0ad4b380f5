import type { SubmitEvent } from 'react'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useText } from '#client/crm/messaging/conversations/copy.ts'
import { answerConversation } from '#client/crm/messaging/conversations/data.ts'
import { MessageTemplatePicker } from '#client/crm/messaging/templates/MessageTemplatePicker.tsx'
import { RiridaSend } from '#client/ui/icons/RiridaSend.ts'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { Textarea } from '#client/ui/kit/Textarea.tsx'
import { GovernanceStatus } from '#client/ui/requests/GovernanceStatus.tsx'
import { useCrmDraft } from '#client/ui/requests/useCrmDraft.ts'
import { usePhoneLayout } from '#client/ui/viewport/usePhoneLayout.ts'
import type { RecordOf } from '#common/core/records.ts'
import { mostLettersOn } from '#common/crm/messaging/conversations/records.ts'
import { hasVariables } from '#common/crm/messaging/templates/messageTemplateVariables.ts'

/** Where somebody answers. What they have typed is still there when they come back. */
export function ReplyField({ conversation }: { conversation: RecordOf<'CrmConversation'> }) {
  const t = useText()
  const isPhone = usePhoneLayout()
  const { id, record_id, label, channel } = conversation
  const { records } = useRecords('CrmRecord', record_id ? { query: { id: record_id } } : null)
  const isTicket = records[0]?.kind === 'TICKET'
  const draft = useCrmDraft('CRM_ANSWER', { body: '', asks_reply: false }, id)
  const { body, asks_reply } = draft.fields
  const isOpen = hasVariables(body)
  const most = mostLettersOn(channel)
  const isTooLong = body.trim().length > most
  const canSend = !!body.trim() && !isOpen && !isTooLong && !draft.isLocked
  const name = label ? t('Reply to {0}', label) : t('Reply to visitor')

  function submit(event?: SubmitEvent) {
    event?.preventDefault()
    if (!canSend) return
    const answer = { conversation_id: id, body, ...(isTicket && asks_reply && { asks_reply }) }
    void draft.run(answerConversation, answer, label)
  }
  return (
    <form onSubmit={submit} aria-label={name}>
      <GovernanceStatus write={draft} />
      {isOpen && (
        <p className="type-caption text-danger">{t('Fill in what stands in braces: the customer would read it.')}</p>
      )}
      {isTooLong && (
        <p className="type-caption text-danger">{t('A message here can have {0} characters at most.', most)}</p>
      )}
      <div className="crm-talk-field">
        <MessageTemplatePicker
          customer={label}
          record={records[0]?.title}
          onChoose={chosen => draft.update('body', body ? `${body}\n${chosen.body}` : chosen.body)}
        />
        <Textarea
          rows={1}
          aria-label={name}
          placeholder={name}
          value={body}
          disabled={draft.isLocked}
          onChange={event => draft.update('body', event.target.value)}
          onKeyDown={event => {
            if (event.key !== 'Enter' || event.shiftKey || isPhone || event.nativeEvent.isComposing) return
            event.preventDefault()
            submit()
          }}
        />
        <RiridaIconButton type="submit" label={t('Send reply')} disabled={!canSend} data-ready={canSend || undefined}>
          <RiridaSend size={18} className="rtl:-scale-x-100" />
        </RiridaIconButton>
      </div>
      {isTicket && (
        <div className="crm-talk-asks">
          <Checkbox
            checked={asks_reply}
            disabled={draft.isLocked}
            onCheckedChange={on => draft.update('asks_reply', on)}
          >
            {t('This response asks the customer for information or a reply')}
          </Checkbox>
          {asks_reply && <span className="type-caption text-muted max-md:hidden">{t('Service time pauses')}</span>}
        </div>
      )}
    </form>
  )
}
