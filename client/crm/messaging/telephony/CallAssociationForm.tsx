import { useProfileIds } from '#client/crm/customers/shared/useProfileIds.ts'
import { useText } from '#client/crm/messaging/telephony/copy.ts'
import { associatePbxCall } from '#client/crm/messaging/telephony/data.ts'
import { CrmRecordPicker } from '#client/crm/records/shared/CrmRecordPicker.tsx'
import { openRecordEditor } from '#client/crm/records/shared/openRecordEditor.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { Radio, RadioGroup } from '#client/ui/kit/RadioGroup.tsx'
import { Textarea } from '#client/ui/kit/Textarea.tsx'
import { DraftFooter } from '#client/ui/requests/DraftFooter.tsx'
import { useCrmDraft } from '#client/ui/requests/useCrmDraft.ts'
import { useReview } from '#client/ui/requests/useReview.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { PbxCallReview } from '#common/crm/messaging/telephony/functions.ts'

interface CallAssociationFormProps {
  call: RecordOf<'PbxCall'>
  review: PbxCallReview
  onDone: () => void
}

const MANUAL = 'manual'

/** Puts a call to a lead, deal or ticket. The number alone proves nobody, and so somebody says first who it was. */
export function CallAssociationForm({ call, review, onDone }: CallAssociationFormProps) {
  const t = useText()
  const { candidates, isEnabled } = review
  const first = candidates.length === 1 ? candidates[0]!.customer_id : candidates.length ? '' : MANUAL
  const draft = useCrmDraft('PBX_ASSOCIATE', { who: first, record_id: '', manualReason: '' }, call.id)
  const { who, record_id, manualReason } = draft.fields
  const customer = candidates.find(({ customer_id }) => customer_id === who)
  const isManual = !customer && who === MANUAL
  const profiles = useProfileIds(customer?.customer_id ?? '')
  const [isReviewed, setIsReviewed] = useReview(who, record_id, manualReason)
  const isWhole = !!record_id && (!!customer || (isManual && !!manualReason.trim()))
  async function submit() {
    const input = { call_id: call.id, before: call.record_id ?? null, record_id, manualReason }
    if (await draft.run(associatePbxCall, { ...input, customer_id: customer?.customer_id }, call.callerNumber)) onDone()
  }
  return (
    <form
      className="grid gap-md"
      aria-label={t('Review caller and original case')}
      onSubmit={event => {
        event.preventDefault()
        if (isWhole && isReviewed) void submit()
      }}
    >
      <h3>{t('Review caller and original case')}</h3>
      <p className="text-muted">{t('Caller ID is unverified. Review the customer before association.')}</p>
      {!isEnabled && (
        <Notice>{t('The connection is disabled. Until it is enabled again, its calls stay as they are.')}</Notice>
      )}
      <fieldset disabled={draft.isLocked || !isEnabled} className="grid gap-lg">
        {candidates.length > 0 && (
          <RadioGroup
            className="grid gap-xs"
            aria-label={t('Reviewed caller match')}
            value={who}
            onValueChange={next => draft.replace({ who: next, record_id: '' })}
          >
            {candidates.map(({ customer_id, name, label }) => (
              <Radio key={customer_id} value={customer_id}>
                <bdi>{name}</bdi>
                {label && <small>{label}</small>}
              </Radio>
            ))}
            <Radio value={MANUAL}>{t('Manual association')}</Radio>
          </RadioGroup>
        )}
        {(customer || isManual) && (
          <CrmRecordPicker
            kinds={['TICKET', 'LEAD', 'DEAL']}
            value={record_id}
            onChange={id => draft.update('record_id', id)}
            query={customer && { customer_id: profiles }}
            recordLabel={t('Original case')}
            placeholder={t('Choose a permitted case')}
            searchLabel={t('Search original cases')}
          />
        )}
        {customer && (
          <Button
            type="button"
            variant="ghost"
            size="sm"
            className="justify-self-start"
            onClick={() =>
              openRecordEditor({
                kind: 'TICKET',
                customer_id: customer.customer_id,
                onSaved: ({ id }) => draft.update('record_id', id),
              })
            }
          >
            <RiridaPlus size={14} aria-hidden />
            {t('New ticket')}
          </Button>
        )}
        {isManual && (
          <FormField label={t('Reason for manual association')}>
            <Textarea
              rows={2}
              maxLength={1000}
              value={manualReason}
              onChange={event => draft.update('manualReason', event.target.value)}
            />
          </FormField>
        )}
        <Checkbox checked={isReviewed} onCheckedChange={setIsReviewed}>
          {t('I reviewed the original caller and this permitted customer case.')}
        </Checkbox>
      </fieldset>
      <DraftFooter
        draft={draft}
        saveLabel={t('Associate reviewed call')}
        canSave={isWhole && isReviewed && isEnabled}
      />
    </form>
  )
}
