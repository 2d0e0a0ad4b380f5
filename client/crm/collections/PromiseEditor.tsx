import { useState } from 'react'
import { useText } from '#client/crm/collections/copy.ts'
import { savePromise } from '#client/crm/collections/data.ts'
import { OwedAmount } from '#client/crm/collections/OwedAmount.tsx'
import { usePromiseStates } from '#client/crm/collections/usePromiseStates.ts'
import { CrmTime } from '#client/crm/foundation/shared/CrmValue.tsx'
import { useTypedDecimal } from '#client/crm/foundation/shared/useTypedDecimal.ts'
import { useUnitName } from '#client/crm/foundation/shared/useUnitName.ts'
import { DayField } from '#client/ui/editors/DayField.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { Textarea } from '#client/ui/kit/Textarea.tsx'
import { GovernanceStatus } from '#client/ui/requests/GovernanceStatus.tsx'
import { useGovernanceWrite } from '#client/ui/requests/useGovernanceWrite.ts'
import { useReview } from '#client/ui/requests/useReview.ts'
import type { CollectionRow } from '#common/crm/collections/functions.ts'
import { PROMISE_STATES, type PromiseState } from '#common/crm/collections/records.ts'
import { isAmount } from '#common/crm/records/isAmount.ts'

interface PromiseEditorProps {
  row: CollectionRow
  onSaved: () => void
}

/** What a customer has said of an invoice: how much they will pay, and when. It records no payment. */
export function PromiseEditor({ row, onSaved }: PromiseEditorProps) {
  const t = useText()
  const { promise, outstanding, currency, amountUnit } = row
  const write = useGovernanceWrite('COLLECTION_PROMISE', row.id)
  const [amount, setAmount] = useState(promise?.amount ?? outstanding ?? '')
  const [promisedOn, setPromisedOn] = useState(promise?.promisedOn ?? '')
  const [state, setState] = useState<PromiseState>('OPEN')
  const [note, setNote] = useState('')
  const [isReviewed, setIsReviewed] = useReview(amount, promisedOn, state, note)
  const { isWrong, field } = useTypedDecimal({
    value: amount,
    isMoney: true,
    isFit: isAmount,
    onChange: next => next !== undefined && setAmount(next),
  })
  const names = usePromiseStates()
  const unit = useUnitName()(row)
  const canSave = isReviewed && !isWrong && isAmount(amount) && !!promisedOn && !!note.trim()
  async function save() {
    const saved = await write.run(
      savePromise,
      {
        recordId: row.recordId,
        resourceId: row.id,
        observation: row.observation,
        before: promise?.id,
        amount,
        promisedOn,
        note: note.trim(),
        state,
        reviewed: true,
      } as const,
      row.recordTitle,
    )
    if (saved) onSaved()
  }
  return (
    <form
      className="owed-editor"
      onSubmit={event => {
        event.preventDefault()
        if (canSave) void save()
      }}
    >
      {promise && (
        <div className="owed-was text-muted">
          {names[promise.state]} · <CrmTime value={promise.promisedOn} dateOnly /> ·{' '}
          <OwedAmount amount={promise.amount} currency={currency} amountUnit={amountUnit} />
          <p dir="auto">{promise.note}</p>
        </div>
      )}
      <GovernanceStatus write={write} />
      <fieldset disabled={write.isLocked} className="contents">
        <FormField
          label={
            <>
              {t('Promise amount')} <bdi className="text-muted">{unit}</bdi>
            </>
          }
          error={isWrong ? t('Write a number such as 1200.') : undefined}
        >
          <Input {...field} />
        </FormField>
        <DayField label={t('Promise date; Gregorian, UTC')} value={promisedOn} onChange={setPromisedOn} />
        <ChoiceField
          label={t('Promise state')}
          value={state}
          onChange={setState}
          options={PROMISE_STATES.map(each => [each, names[each]])}
        />
        <FormField label={t('Promise note')} className="is-wide">
          <Textarea rows={2} maxLength={2000} value={note} onChange={event => setNote(event.target.value)} />
        </FormField>
        <div className="owed-save">
          <Checkbox checked={isReviewed} onCheckedChange={setIsReviewed}>
            {t('I reviewed the original balance and promise.')}
          </Checkbox>
          <Button disabled={!canSave}>{t('Save promise')}</Button>
        </div>
      </fieldset>
    </form>
  )
}
