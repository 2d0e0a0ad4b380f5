import { QuotationDocumentView } from '#client/crm/commercial/shared/QuotationDocumentView.tsx'
import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { useText } from '#client/crm/offers/copy.ts'
import type { QuoteReview } from '#common/crm/offers/functions.ts'

/** All that a customer is asked to accept. Whoever sends it sees the same. */
export function PortalQuoteReview({ review }: { review: QuoteReview }) {
  const t = useText()
  const { decimal } = useCrmFormatters()
  const { version, document, party_name, file_name, sha256 } = review
  return (
    <div className="quote-review">
      <p className="text-muted">
        {t('Original version')}: {decimal(String(version))}
      </p>
      <QuotationDocumentView document={document} />
      <p>
        {t('Accepting party')}: <b dir="auto">{party_name}</b>
      </p>
      <p className="type-caption text-muted" dir="ltr">
        <bdi>{file_name}</bdi> · <span className="break-all">{`SHA-256: ${sha256}`}</span>
      </p>
    </div>
  )
}
