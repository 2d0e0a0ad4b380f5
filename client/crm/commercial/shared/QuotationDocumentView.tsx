import '#client/crm/commercial/commercial.css'
import { memo, type ReactNode, useState } from 'react'
import { Link } from 'react-router'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/crm/commercial/copy.ts'
import { QuoteSums } from '#client/crm/commercial/QuoteSums.tsx'
import { QuoteAmount } from '#client/crm/commercial/shared/QuoteAmount.tsx'
import { QuoteAttribute } from '#client/crm/commercial/shared/QuoteAttribute.tsx'
import { useCrmFormatters } from '#client/crm/foundation/shared/useCrmFormatters.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { agreementRows } from '#common/crm/commercial/agreementRows.ts'
import { inPresentedUnit } from '#common/crm/commercial/paper/quotationRows.ts'
import {
  nameOfParty,
  type QuotationCharge,
  type QuotationDocument,
  type QuotationLine,
} from '#common/crm/commercial/records.ts'
import { taxBasisLabel } from '#common/crm/records/recordLabels.ts'

/** Among other things, a longer one would push these out of sight. */
const BRIEF_LINES = 8

interface QuotationDocumentViewProps {
  document?: QuotationDocument
  /** Only the items and what they come to: it stands among other things. */
  isBrief?: boolean
  /** The way to the quotation that it amends. */
  original?: string
}

/** What a customer is offered, just as the server has calculated it. It can be long, and never changes. */
export const QuotationDocumentView = memo(function QuotationDocumentView({
  document,
  isBrief,
  original,
}: QuotationDocumentViewProps) {
  const t = useText()
  const { language } = useLanguage()
  const format = useCrmFormatters()
  const [isWhole, setIsWhole] = useState(!isBrief)
  if (!document) return null
  const {
    title,
    registration,
    issuer,
    customer,
    validUntil,
    presentation,
    lines,
    charges,
    breakdown,
    total,
    terms,
    currency,
    recurrence,
  } = inPresentedUnit(document)
  // Not for the sake of one or two.
  const isCut = !isWhole && lines.length > BRIEF_LINES + 2
  const code = (text: string) => <bdi dir="ltr">{text}</bdi>
  return (
    <article className="quote-document">
      {!isBrief && (
        <header>
          <h3>
            <bdi>{title}</bdi>
          </h3>
          {registration && (
            <p>
              {t('Official number')}: {code(registration.number)}
            </p>
          )}
          {[issuer, customer].map((party, at) => (
            <p key={at}>
              <bdi>{nameOfParty(party)}</bdi>
            </p>
          ))}
        </header>
      )}
      {presentation?.money && (
        <p>
          {t('Stored currency')}: {code(document.currency)} ·{' '}
          {presentation.displayUnit === 'TOMAN' ? t('Shown in toman, exactly one tenth of rial.') : t('Shown in rial.')}
        </p>
      )}
      {presentation?.seller && (
        <p>
          {t('Seller')}: <bdi>{presentation.seller}</bdi>
        </p>
      )}
      {validUntil && !isBrief && (
        <p>
          {t('Valid through (Gregorian)')}:{' '}
          <bdi>{format.dateOnly(validUntil, { dateStyle: 'medium', calendar: 'gregory' })}</bdi>
        </p>
      )}
      {agreementRows(document, language, format).map(({ part, name, text }) => (
        <p key={part}>
          {name}:{' '}
          {original && part === 'amends' ? (
            <Link className="font-medium text-primary" to={original}>
              {text}
            </Link>
          ) : (
            text
          )}
        </p>
      ))}
      <table className="quote-table" aria-label={title}>
        <thead>
          <tr>
            {[t('Item'), t('Quantity'), t('Price'), t('Discount'), t('Tax'), t('Total')].map(name => (
              <th key={name}>{name}</th>
            ))}
          </tr>
        </thead>
        <tbody>
          {(isCut ? lines.slice(0, BRIEF_LINES) : lines).map((line, at) => (
            <Line key={line.id || at} line={line} currency={currency} presentation={presentation} />
          ))}
          {charges?.map(charge => (
            <Charge key={charge.id} charge={charge} currency={currency} />
          ))}
        </tbody>
      </table>
      {isCut && (
        <Button variant="ghost" size="sm" className="self-start" onClick={() => setIsWhole(true)}>
          {t('Show all ({0})', lines.length)}
        </Button>
      )}
      <QuoteSums
        breakdown={isBrief ? undefined : breakdown}
        total={total}
        currency={currency}
        isPerCycle={!!recurrence}
      />
      {!isBrief && (
        <p className="quote-terms" dir="auto">
          {terms}
        </p>
      )}
    </article>
  )
})

interface LineProps extends Pick<QuotationDocument, 'currency' | 'presentation'> {
  line: QuotationLine
}

function Line({ line, currency, presentation }: LineProps) {
  const t = useText()
  const { decimal, percent } = useCrmFormatters()
  const {
    id,
    name,
    unit,
    quantity,
    unitPrice,
    discountBps,
    discountAmount,
    lineDiscount,
    taxBps,
    levyBps = 0,
    total,
  } = line
  const kind = presentation?.lineKinds.find(({ lineId }) => lineId === id)?.kind
  const discount =
    discountAmount == null
      ? discountBps > 0 && percent(discountBps)
      : lineDiscount && <QuoteAmount amount={lineDiscount} currency={currency} />
  const levy = levyBps > 0 && `${t('Levy')} ${percent(levyBps)}`
  return (
    <tr>
      <td className="quote-item">
        <b dir="auto">{name}</b>
        <Details>
          {kind && (kind === 'SERVICE' ? t('Service') : t('Goods'))}
          {presentation?.attributes
            .filter(({ lineId }) => lineId === id)
            .map(attribute => (
              <QuoteAttribute key={attribute.key} attribute={attribute} />
            ))}
          {levy}
          <Bases of={line} currency={currency} />
          {line.description && <span className="whitespace-pre-wrap">{line.description}</span>}
        </Details>
        <small className="quote-item-narrow">
          <bdi dir="ltr">
            {decimal(quantity)} × <QuoteAmount isNamed amount={unitPrice} currency={currency} />
          </bdi>
          {unit && (
            <>
              {' '}
              · <bdi>{unit}</bdi>
            </>
          )}
          {discount && (
            <>
              {' '}
              · {t('Discount')} {discount}
            </>
          )}
          {taxBps > 0 && ` · ${t('Tax')} ${percent(taxBps)}`}
        </small>
      </td>
      <td>
        <bdi dir="ltr">{decimal(quantity)}</bdi> <bdi className="text-muted">{unit}</bdi>
      </td>
      <td>
        <QuoteAmount amount={unitPrice} currency={currency} />
      </td>
      <td className="text-muted">{discount}</td>
      <td className="text-muted">{taxBps > 0 && percent(taxBps)}</td>
      <td>
        <QuoteAmount amount={total} currency={currency} />
      </td>
    </tr>
  )
}

function Charge({ charge, currency }: { charge: QuotationCharge; currency: string }) {
  const t = useText()
  const { percent } = useCrmFormatters()
  const { label, basis, rateBps, taxBps = 0, total } = charge
  const known: { [basis: string]: string } = { FIXED: t('Fixed amount'), LINE_GROSS: t('Items before discounts') }
  return (
    <tr>
      <td className="quote-item">
        <b dir="auto">{label}</b>
        <Details>
          {basis && (
            <span>
              {t('Charge basis')}: {known[basis] ?? t('Items after item discounts')}
              {rateBps !== undefined && ` · ${percent(rateBps)}`}
            </span>
          )}
          <Bases of={charge} currency={currency} />
        </Details>
        {taxBps > 0 && (
          <small className="quote-item-narrow">
            {t('Tax')} {percent(taxBps)}
          </small>
        )}
      </td>
      <td colSpan={4} className="quote-charge-facts">
        {taxBps > 0 && percent(taxBps)}
      </td>
      <td>
        <QuoteAmount amount={total} currency={currency} />
      </td>
    </tr>
  )
}

/** How the discount of the whole document, the tax and the levy go with an item or a charge. */
function Bases({ of, currency }: { of: QuotationLine | QuotationCharge; currency: string }) {
  const t = useText()
  const { language } = useLanguage()
  const { documentDiscountEligible, documentDiscount, taxBase, levyBase } = of
  return (
    <>
      {documentDiscountEligible === false && <span>{t('Excluded from document discount')}</span>}
      {(taxBase || levyBase) && (
        <span>
          {t('Tax basis')}: {taxBasisLabel(taxBase ?? 'DISCOUNTED_NET', language)} · {t('Levy basis')}:{' '}
          {taxBasisLabel(levyBase ?? 'DISCOUNTED_NET', language)}
        </span>
      )}
      {documentDiscount && (
        <span>
          {t('Allocated document discount')}: <QuoteAmount amount={documentDiscount} currency={currency} />
        </span>
      )}
    </>
  )
}

const Details = ({ children }: { children: ReactNode }) => <div className="quote-item-details">{children}</div>
