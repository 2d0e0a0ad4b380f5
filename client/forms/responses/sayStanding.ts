import type { useText } from '#client/forms/responses/copy.ts'
import { type Language, pickLanguageText } from '#common/core/text/language.ts'
import type { ResponseStanding } from '#common/forms/output/functions.ts'
import { paymentStatusLabels } from '#common/forms/payments.ts'
import { readFormAnswer } from '#common/forms/readFormAnswer.ts'

/** How a response was decided and whether it is paid, as far as that applies. */
export function sayStanding(
  { decision, payment, paid }: ResponseStanding,
  t: ReturnType<typeof useText>,
  language: Language,
) {
  const decisions = { PENDING: t('Awaiting approval'), APPROVED: t('Approved'), REJECTED: t('Rejected') }
  return {
    decision: decision ? decisions[decision] : '',
    payment: payment ? pickLanguageText(language, ...paymentStatusLabels[payment]) : '',
    paid: paid ? readFormAnswer({ amount: Number(paid), currency: 'IRR' }, 'MONEY', language) : '',
  }
}
