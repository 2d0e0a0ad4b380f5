/*
 * Asks for an amount and its currency, and stores them together as one record. Either half can be
 * filled in first, because a change to one carries the other along.
 */
import { localCurrency } from '#client/core/text/localCurrency.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { FormSelect } from '#client/forms/shared/controls/FormSelect.tsx'
import { useText } from '#client/forms/shared/copy.ts'
import type { FormControlProps } from '#client/forms/shared/formField.ts'
import { NumberFieldInput } from '#client/ui/fields/NumberFieldInput.tsx'
import { isRecord } from '#common/core/isRecord.ts'
import { currencyNames } from '#common/forms/answerNames.ts'
import { FORM_CURRENCIES } from '#common/forms/answers.ts'
import { PAYABLE_CURRENCIES } from '#common/forms/payments.ts'

/** How much, and of which currency. */
export default function MoneyControl({ field, value, onChange, isPaid }: FormControlProps) {
  const t = useText()
  const { language } = useLanguage()
  const names = currencyNames(language)
  const currencies = isPaid ? PAYABLE_CURRENCIES : FORM_CURRENCIES
  const local = localCurrency(language)
  // A paid form starts with the first payable currency, whatever the language. Elsewhere the local
  // one is used, except that IRR becomes TOMAN.
  const usual = isPaid ? PAYABLE_CURRENCIES[0] : local === 'IRR' ? 'TOMAN' : local
  // The default steps in only where `currency` is undefined. It is shown at once, but enters the
  // answer with the first change: picking a currency before an amount stores `amount: null` with
  // it.
  const { amount, currency = usual } = isRecord(value) ? value : {}
  return (
    <div className="form-row">
      <NumberFieldInput
        className="rd-field"
        label={field.label}
        isMoney
        placeholder={field.placeholder}
        value={typeof amount === 'number' ? amount : null}
        onChange={next => onChange({ amount: next, currency })}
      />
      <FormSelect
        id={undefined}
        aria-label={`${field.label}: ${t('Currency')}`}
        className="form-currency"
        value={currency as string}
        onChange={next => onChange({ amount: amount ?? null, currency: next })}
        options={currencies.map(code => [code, names[code]])}
      />
    </div>
  )
}
