import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/forms/builder/copy.ts'
import { askToPay } from '#client/forms/builder/editForm.ts'
import { NumberFieldInput } from '#client/ui/fields/NumberFieldInput.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { currencyNames } from '#common/forms/answerNames.ts'
import { PAYABLE_CURRENCIES, saysPrice } from '#common/forms/payments.ts'
import { type FormPayment, type FormSchema, formSchemaElements } from '#common/forms/schema.ts'

interface PaymentSettingsProps {
  schema: FormSchema
  change: (change: (schema: FormSchema) => FormSchema) => void
}

const FIXED = 'fixed'
const fieldPrefix = 'field:'

/** Whether people pay something with their answers, and how much. */
export function PaymentSettings({ schema, change }: PaymentSettingsProps) {
  const t = useText()
  const names = currencyNames(useLanguage().language)
  const { payment } = schema.settings
  const save = (payment?: FormPayment) => change(now => askToPay(now, payment))
  const fields = formSchemaElements(schema).filter(({ type }) => type === 'MONEY')
  const isFixed = !!payment && payment.field === undefined
  const { amount = null, currency = PAYABLE_CURRENCIES[0] } = payment ?? {}
  return (
    <>
      <ChoiceField
        label={t('After sending, people pay')}
        value={!payment ? 'nothing' : isFixed ? FIXED : fieldPrefix + payment.field}
        options={[
          ['nothing', t('Nothing')],
          [FIXED, t('A fixed amount')],
          ...fields.map(({ id, label }) => [fieldPrefix + id, t('What they answer: {0}', label)] as const),
        ]}
        hint={payment && t('Until somebody has set up payments, people read that they are off.')}
        onChange={next => {
          if (next === FIXED) save({ amount: null, currency })
          else save(next.startsWith(fieldPrefix) ? { field: next.slice(fieldPrefix.length) } : undefined)
        }}
      />
      {isFixed && (
        <div className="grid grid-cols-2 gap-sm">
          <FormField label={t('Amount')} error={saysPrice(schema) ? undefined : t('Say how much: a whole amount.')}>
            <NumberFieldInput
              className="rd-field"
              label={t('Amount')}
              isMoney
              value={amount}
              onChange={amount => save({ amount, currency })}
            />
          </FormField>
          <ChoiceField
            label={t('Currency')}
            value={currency}
            options={PAYABLE_CURRENCIES.map(code => [code, names[code]])}
            onChange={currency => save({ amount, currency })}
          />
        </div>
      )}
    </>
  )
}
