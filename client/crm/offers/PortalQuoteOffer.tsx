import '#client/crm/offers/offers.css'
import { CrmAmount, CrmTime } from '#client/crm/foundation/shared/CrmValue.tsx'
import { useText } from '#client/crm/offers/copy.ts'
import { reviewPortalQuote } from '#client/crm/offers/data.ts'
import { useCapturedQuote } from '#client/crm/offers/useCapturedQuote.ts'
import type { PortalSectionProps } from '#client/crm/portal/shared/PortalSection.ts'
import { usePortalAnswer } from '#client/crm/portal/shared/usePortalAnswer.ts'
import { RiridaReceipt } from '#client/ui/icons/RiridaReceipt.ts'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { inPresentedUnit } from '#common/crm/commercial/paper/quotationRows.ts'

/** The quotation with whose link the customer has come, until they have accepted it. */
export default function PortalQuoteOffer({ place, chosen, choose }: PortalSectionProps) {
  const token = useCapturedQuote()
  return token ? <Offer key={token} {...{ place, chosen, choose, token }} /> : null
}

function Offer({ place, chosen, choose, token }: PortalSectionProps & { token: string }) {
  const t = useText()
  const { answer, error } = usePortalAnswer(() => reviewPortalQuote({ ...place, token, __fresh: true }))
  if (!answer) return <ErrorNotice error={error} />
  const { title, total, currency, validUntil } = inPresentedUnit(answer.document)
  return (
    <button
      type="button"
      className="quote-offer"
      aria-current={!!chosen}
      onClick={() => choose(chosen ? undefined : 'offer')}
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
    </button>
  )
}
