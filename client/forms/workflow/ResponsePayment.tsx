import { Link } from 'react-router'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useDates } from '#client/core/text/useDates.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/forms/workflow/copy.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { joinFacts } from '#common/core/text/joinFacts.ts'
import { pickLanguageText } from '#common/core/text/language.ts'
import { type FormPaymentRequest, paymentStatusLabels } from '#common/forms/payments.ts'
import { readFormAnswer } from '#common/forms/readFormAnswer.ts'

interface ResponsePaymentProps {
  payment: FormPaymentRequest
  /** What the answers ask for by now, in rials. */
  due?: string
  /** Asks once more if nobody has paid. */
  askAgain?: () => Promise<unknown>
}

/** What came of the money for which the form has asked. */
export function ResponsePayment({ payment, due, askAgain }: ResponsePaymentProps) {
  const t = useText()
  const { language } = useLanguage()
  const { formatDate } = useDates()
  const { status, amount, paid_at, reference, checkout_url, order_id } = payment
  return (
    <section>
      <h3>{t('Payment')}</h3>
      <p>
        <b>{readFormAnswer({ amount: Number(amount), currency: 'IRR' }, 'MONEY', language)}</b>
      </p>
      <p className="text-muted">
        {joinFacts([
          pickLanguageText(language, ...paymentStatusLabels[status]),
          paid_at && formatDate(paid_at, { dateStyle: 'medium', timeStyle: 'short' }),
        ])}
      </p>
      {status === 'PAID' && due !== undefined && due !== amount && (
        <Notice tone="warning">
          {t(
            'The answers say {0} by now. Settle the difference with whoever has paid.',
            readFormAnswer({ amount: Number(due), currency: 'IRR' }, 'MONEY', language),
          )}
        </Notice>
      )}
      {reference && (
        <p className="text-muted">
          {t('Reference')}: <bdi dir="ltr">{reference}</bdi>
        </p>
      )}
      <div className="flex flex-wrap gap-x-md">
        {status === 'OPEN' && (
          <Button variant="link" asChild>
            <a href={checkout_url} target="_blank" rel="noreferrer noopener">
              {t('Open the payment page')}
            </a>
          </Button>
        )}
        {status === 'ENDED' && order_id && askAgain && (
          <Button variant="link" onClick={() => attempt(askAgain, { failed: t('Nobody was asked to pay again') })}>
            {t('Ask for the payment again')}
          </Button>
        )}
        {order_id && (
          <Button variant="link" asChild>
            <Link to={createPageUrl('CRM', { section: 'market', record: order_id })}>
              {t('Look after this payment')}
            </Link>
          </Button>
        )}
      </div>
    </section>
  )
}
