import '#client/crm/offers/offers.css'
import { CrmAmount, CrmTime } from '#client/crm/foundation/shared/CrmValue.tsx'
import { useText } from '#client/crm/offers/copy.ts'
import { listAcceptedQuotes, reviewPortalQuote } from '#client/crm/offers/data.ts'
import { useCapturedQuote } from '#client/crm/offers/useCapturedQuote.ts'
import type { PortalSectionProps } from '#client/crm/portal/shared/PortalSection.ts'
import { usePortalAnswer } from '#client/crm/portal/shared/usePortalAnswer.ts'
import { RiridaChevronRight } from '#client/ui/icons/RiridaChevronRight.ts'
import { RiridaReceipt } from '#client/ui/icons/RiridaReceipt.ts'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { inPresentedUnit } from '#common/crm/commercial/paper/quotationRows.ts'

/** The quotation with whose link the customer has come, and those that they have accepted. */
export default function PortalQuoteOffer(props: PortalSectionProps) {
  const token = useCapturedQuote()
  return (
    <>
      {token && <Offer key={token} {...props} token={token} />}
      <AcceptedQuotes {...props} />
    </>
  )
}

function Offer({ place, chosen, choose, token }: PortalSectionProps & { token: string }) {
  const t = useText()
  const { answer, error } = usePortalAnswer(() => reviewPortalQuote({ ...place, token, __fresh: true }))
  if (!answer) return <ErrorNotice error={error} />
  if (answer.accepted_at) return null // it stands among the others
  const { title, total, currency, validUntil } = inPresentedUnit(answer.document)
  return (
    <button
      type="button"
      className="quote-offer"
      aria-current={chosen === 'offer'}
      onClick={() => choose(chosen === 'offer' ? undefined : 'offer')}
    >
      <RiridaReceipt size={16} aria-hidden />
      <span>
        <small>{t('Your original quotation')}</small>
        <b dir="auto">{title}</b>
        <span className="text-muted">
          <CrmAmount amount={total} currency={currency} />
          {validUntil && (
            <>
              {' · '}
              {t('Valid through')} <CrmTime dateOnly value={validUntil} />
            </>
          )}
        </span>
      </span>
      <RiridaChevronRight size={16} className="ms-auto rtl:-scale-x-100" aria-hidden />
    </button>
  )
}

function AcceptedQuotes({ place, chosen, choose }: PortalSectionProps) {
  const t = useText()
  const { answer = [], error, reload } = usePortalAnswer(() => listAcceptedQuotes({ ...place, __fresh: true }))
  if (!answer.length) return error ? <ErrorNotice error={error} onRetry={reload} /> : null
  return (
    <section className="portal-entries">
      <h2>{t('Accepted quotations')}</h2>
      <ul>
        {answer.map(({ id, document, accepted_at, replaced }) => {
          const { title, total, currency } = inPresentedUnit(document)
          return (
            <li key={id}>
              <button type="button" aria-current={id === chosen} onClick={() => choose(id)}>
                <RiridaReceipt size={16} aria-hidden />
                <span>
                  <bdi>{title}</bdi> · <CrmAmount amount={total} currency={currency} />
                  {replaced && (
                    <small className="block text-muted">
                      {t('A later quotation has taken its place: {0}', replaced.name)} ·{' '}
                      <CrmTime value={replaced.accepted_at} />
                    </small>
                  )}
                </span>
                <small className="text-muted">
                  <CrmTime value={accepted_at} />
                </small>
              </button>
            </li>
          )
        })}
      </ul>
    </section>
  )
}
