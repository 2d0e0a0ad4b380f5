import { useAnswer } from '#client/core/data/useAnswer.ts'
import { useMinute } from '#client/core/text/clock.ts'
import { useTimeZone } from '#client/core/text/useTimeZone.ts'
import { useArchiveWords } from '#client/crm/customers/shared/useArchiveWords.ts'
import { SectionLink } from '#client/crm/foundation/shared/SectionLink.tsx'
import { useFieldAccess } from '#client/crm/foundation/shared/useClosedFields.ts'
import { useText } from '#client/crm/messaging/conversations/copy.ts'
import { readTextOptions, sendCustomerText } from '#client/crm/messaging/conversations/data.ts'
import { MessageTemplatePicker } from '#client/crm/messaging/templates/MessageTemplatePicker.tsx'
import { SmsEstimate } from '#client/crm/messaging/templates/SmsEstimate.tsx'
import { usePurposeLabel } from '#client/crm/messaging/templates/usePurposeLabel.ts'
import { DayField } from '#client/ui/editors/DayField.tsx'
import { TimeInput } from '#client/ui/editors/TimeField.tsx'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { Textarea } from '#client/ui/kit/Textarea.tsx'
import { DraftDialog } from '#client/ui/requests/DraftDialog.tsx'
import { useCrmDraft } from '#client/ui/requests/useCrmDraft.ts'
import type { RecordOf } from '#common/core/records.ts'
import { clockIn, instantIn } from '#common/core/text/timeZones.ts'
import { MOST_TEXT_LETTERS, type SenderLine } from '#common/crm/messaging/conversations/records.ts'
import { hasVariables } from '#common/crm/messaging/templates/messageTemplateVariables.ts'
import { MESSAGE_PURPOSES, type MessageTemplatePurpose } from '#common/crm/messaging/templates/records.ts'
import { canReach } from '#common/usage/smsPanels.ts'

const MINUTE_MS = 60_000

interface TextDialogProps {
  record: RecordOf<'CrmRecord'>
  onClose: () => void
}

/** Writes a text to the customer of a record, or to somebody who takes part in it, as far as they have agreed to that. */
export default function TextDialog({ record, onClose }: TextDialogProps) {
  const t = useText()
  const timeZone = useTimeZone()
  const purposeLabel = usePurposeLabel()
  const { id: record_id, kind, title } = record
  const { answer, error, reload } = useAnswer(
    () => readTextOptions({ record_id, __fresh: true }),
    ({ entity }) => entity === 'CrmCustomer' || entity === 'CrmConsent',
    record_id,
  )
  const recipients = answer?.recipients ?? []
  const draft = useCrmDraft(
    'CUSTOMER_TEXT',
    {
      to: '',
      purpose: 'SERVICE' as MessageTemplatePurpose,
      body: '',
      asks_reply: false,
      day: '',
      time: '09:00',
      line: '',
    },
    record_id,
  )
  const { purpose, body, asks_reply, day, time, line } = draft.fields
  const { isHidden } = useFieldAccess()
  const archived = useArchiveWords(record.customer_id)
  const keyOf = ({ customer_id, address }: (typeof recipients)[number]) => `${customer_id} ${address}`
  const open = recipients.filter(({ permitted }) => permitted.includes(purpose))
  const to = open.find(each => keyOf(each) === draft.fields.to) ?? open[0]
  const reaching = (answer?.lines ?? []).filter(
    ({ provider }) => !to?.contact_key || canReach(provider, to.contact_key),
  )
  const isMarketing = purpose === 'MARKETING'
  const lines = reaching.filter(({ isReceiving }) => isReceiving || !isMarketing)
  const lineKey = ({ channel_id, line }: SenderLine) => `${channel_id} ${line}`
  const from =
    lines.find(each => lineKey(each) === line) ??
    lines.find(each => to?.from && lineKey(each) === lineKey(to.from)) ??
    (isMarketing ? lines[0] : undefined)
  const isOpen = hasVariables(body)
  const isTooLong = body.trim().length > MOST_TEXT_LETTERS
  const now = useMinute() * MINUTE_MS
  const notBefore = day ? instantIn(timeZone, day, time) : undefined
  const isOverdue = !!notBefore && notBefore.getTime() <= now
  /** Today the usual time may be over. */
  function chooseDay(day: string) {
    const soon = clockIn(timeZone, new Date(now + 60 * MINUTE_MS))
    draft.replace({ day, ...(day === soon.day && time < soon.time && { time: soon.time }) })
  }
  function save() {
    const { customer_id, address } = to!
    const asks = kind === 'TICKET' && purpose === 'SERVICE' && asks_reply
    return draft.request.send(
      sendCustomerText,
      {
        record_id,
        customer_id,
        address,
        body,
        purpose,
        ...(asks && { asks_reply }),
        ...(notBefore && { not_before: notBefore.toISOString() }),
        from: { channel_id: from!.channel_id, line: from!.line },
      },
      title,
    )
  }
  return (
    <DraftDialog
      title={t('Send SMS')}
      description={from && t('It comes from {0}.', from.line)}
      saveLabel={day ? t('Send later') : t('Send')}
      canSave={!!to && !!from && !!body.trim() && !isOpen && !isTooLong && !isOverdue}
      draft={draft}
      save={save}
      onClose={onClose}
    >
      <ErrorNotice error={error} onRetry={reload} />
      <ChoiceField
        label={t('Message purpose')}
        value={purpose}
        onChange={next => draft.update('purpose', next)}
        options={MESSAGE_PURPOSES.map(each => [each, purposeLabel(each)] as const)}
      />
      {answer && !to && (
        <Notice
          action={
            <SectionLink section="contacts" customer={record.customer_id}>
              {t('Open native customer')}
            </SectionLink>
          }
        >
          {recipients.length
            ? recipients.every(({ refused }) => refused?.includes(purpose))
              ? t('Nobody here wants such messages any more.')
              : t('Nobody here has agreed to such messages. Note what they say of them on the page of the customer.')
            : (archived ??
              (isHidden('contact_points')
                ? t('Your role does not see the numbers of customers. You can answer whoever has written.')
                : t('No mobile number of this customer is known.')))}
        </Notice>
      )}
      {to && (
        <ChoiceField
          label={t('Recipient')}
          value={keyOf(to)}
          onChange={next => draft.update('to', next)}
          options={open.map(each => [keyOf(each), `${each.name} · \u2066${each.address}\u2069`] as const)}
        />
      )}
      {to && !lines.length && (
        <Notice>
          {reaching.length
            ? t('None of your lines receives answers, and marketing leaves only from such lines.')
            : t('No text of yours reaches this number.')}
        </Notice>
      )}
      {lines.length > 1 && (
        <ChoiceField
          label={t('Sender')}
          value={from ? lineKey(from) : ''}
          onChange={next => draft.update('line', next)}
          options={lines.map(each => [lineKey(each), `\u2066${each.line}\u2069 · ${each.name}`] as const)}
        />
      )}
      <div className="flex items-end gap-xs">
        <FormField label={t('Message')} className="flex-1">
          <Textarea rows={4} value={body} onChange={event => draft.update('body', event.target.value)} />
        </FormField>
        <MessageTemplatePicker
          customer={to?.name}
          record={title}
          onChoose={chosen => draft.replace({ body: chosen.body, purpose: chosen.purpose })}
        />
      </div>
      {isTooLong && (
        <p className="type-caption text-danger">
          {t('A message here can have {0} characters at most.', MOST_TEXT_LETTERS)}
        </p>
      )}
      {isOpen && (
        <p className="type-caption text-danger">{t('Fill in what stands in braces: the customer would read it.')}</p>
      )}
      <SmsEstimate body={body} />
      <div className="flex items-end gap-sm">
        <DayField label={t('Not before')} value={day} onChange={chooseDay} />
        {!!day && (
          <TimeInput
            className="w-[96px]"
            aria-label={t('Time')}
            value={time}
            onChange={next => draft.update('time', next)}
          />
        )}
      </div>
      {isOverdue && <p className="type-caption text-danger">{t('This time is over. Choose a later one.')}</p>}
      {kind === 'TICKET' && purpose === 'SERVICE' && (
        <Checkbox checked={asks_reply} onCheckedChange={on => draft.update('asks_reply', on)}>
          {t('This response asks the customer for information or a reply')}
        </Checkbox>
      )}
    </DraftDialog>
  )
}
