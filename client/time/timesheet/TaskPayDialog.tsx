import { useState } from 'react'
import { publishEntityChange } from '#client/core/data/changes.ts'
import { newClientRequestId } from '#client/core/data/newClientRequestId.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { saveTaskPay } from '#client/time/data.ts'
import { useText } from '#client/time/timesheet/copy.ts'
import { NumberFieldInput } from '#client/ui/fields/NumberFieldInput.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { spokenCurrency } from '#common/core/currencies.ts'
import { toDecimal } from '#common/core/decimals.ts'
import { PAY_CURRENCIES, type Pay } from '#common/time/taskPay.ts'
import type { WorkedTask } from '#common/time/timesheet.ts'

interface TaskPayDialogProps {
  task: WorkedTask
  name: string
  /** Missing while nobody has said it. */
  pay?: Pay
  onClose: () => void
}

/** Asks what the work on a task earns. */
export function TaskPayDialog({ task, name, pay, onClose }: TaskPayDialogProps) {
  const t = useText()
  const { language } = useLanguage()
  const [rate, setRate] = useState(Number(pay?.hourly_rate) || null)
  const [fixed, setFixed] = useState(Number(pay?.fixed_amount) || null)
  const [currency, setCurrency] = useState(pay?.currency ?? 'TOMAN')
  async function save() {
    const amounts = { hourly_rate: toDecimal(rate ?? 0), fixed_amount: toDecimal(fixed ?? 0) }
    const saved = await saveTaskPay({ task_id: task.id, ...amounts, currency })
    publishEntityChange('TaskPay', 'updated', saved, 'confirmed', newClientRequestId('pay'))
  }
  return (
    <FormDialog
      title={t('Pay for {0}', name)}
      saveLabel={t('Save')}
      canSave={(rate ?? 0) >= 0 && (fixed ?? 0) >= 0}
      save={save}
      onClose={onClose}
    >
      <FormField label={t('Hourly rate')}>
        <NumberFieldInput label={t('Hourly rate')} className="rd-field" isMoney value={rate} onChange={setRate} />
      </FormField>
      <FormField
        label={t('Fixed amount')}
        hint={t('With an amount for the whole task, its hours share that, and the rate does not count.')}
      >
        <NumberFieldInput label={t('Fixed amount')} className="rd-field" isMoney value={fixed} onChange={setFixed} />
      </FormField>
      <ChoiceField
        label={t('Currency')}
        value={currency}
        onChange={setCurrency}
        options={PAY_CURRENCIES.map(each => [each, spokenCurrency(each, language)] as const)}
      />
    </FormDialog>
  )
}
