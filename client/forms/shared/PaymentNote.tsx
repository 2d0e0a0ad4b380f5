import '#client/ui/kit/Field.css'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/forms/shared/paymentCopy.ts'
import { directionOf } from '#common/core/text/language.ts'
import type { FormAnswers } from '#common/forms/answers.ts'
import { readDue } from '#common/forms/payments.ts'
import { readFormAnswer } from '#common/forms/readFormAnswer.ts'
import type { FormSchema } from '#common/forms/schema.ts'

/** Says what people pay once they have sent the form. */
export default function PaymentNote({ schema, answers }: { schema: FormSchema; answers: FormAnswers }) {
  const t = useText()
  const { language } = useLanguage()
  // The form around it runs as its own words do.
  const dir = directionOf(language)
  const { rials, unpayable } = readDue(schema, answers)
  if (unpayable)
    return (
      <p dir={dir} className="rd-hint rd-hint--error">
        {t('{0}: enter a whole amount in toman or rials.', unpayable.label)}
      </p>
    )
  if (!rials) return null
  const inToman = schema.settings.payment?.currency !== 'IRR' && rials.endsWith('0')
  const amount = inToman ? Number(rials) / 10 : Number(rials)
  const sum = readFormAnswer({ amount, currency: inToman ? 'TOMAN' : 'IRR' }, 'MONEY', language)
  return (
    <p dir={dir} className="text-muted">
      {t('Next you pay {0}.', sum)}
    </p>
  )
}
