import { compareDecimals, type Decimal, roundDecimal } from '#common/core/decimals.ts'
import type { RecordOf } from '#common/core/records.ts'
import { directionOf, type Language } from '#common/core/text/language.ts'
import { locales } from '#common/core/text/numbers.ts'
import { minorDigitsOf } from '#common/crm/commercial/calculateQuotation.ts'
import { nameOfParty } from '#common/crm/commercial/records.ts'
import { createCrmFormatters, usualConventions } from '#common/crm/foundation/display.ts'
import { escapeHtml } from '#server/core/outside/escapeHtml.ts'
import { textIn } from '#server/crm/commercial/copy.ts'

const style = (digits: string) => `
  @page {
    size: A4; margin: 16mm 16mm 18mm;
    @bottom-center { content: counter(page, ${digits}) ' / ' counter(pages, ${digits}); font: 8pt Inter, Vazirmatn; color: #6b7280 }
  }
  * { box-sizing: border-box }
  html { background: #fff; color: #16181d; font: 10pt/1.5 Inter, Vazirmatn, Tahoma, sans-serif; -webkit-print-color-adjust: exact; print-color-adjust: exact }
  :lang(fa) { line-height: 1.8 }
  body { max-width: 178mm; margin: 0 auto; overflow-wrap: anywhere }
  @media screen { body { padding: 12mm 16px } }
  h1, h2, p, dl, dd { margin: 0 }
  header { display: flex; flex-wrap: wrap; justify-content: space-between; align-items: center; gap: 4mm 10mm; padding-bottom: 5mm; border-bottom: .6mm solid #16181d }
  .issuer { display: flex; align-items: center; gap: 4mm; font-size: 12pt; font-weight: 700 }
  .issuer img { max-width: 48mm; max-height: 16mm }
  .sort { font-size: 20pt; font-weight: 700; line-height: 1.2 }
  .about { display: grid; grid-template-columns: minmax(0, 1fr) auto; gap: 6mm 12mm; margin: 8mm 0 }
  dt, th, .label { font-size: 8.5pt; font-weight: 400; color: #5b6270 }
  .customer { font-size: 13pt; font-weight: 700 }
  h1 { margin-top: 3mm; font-size: 11pt; font-weight: 400 }
  .dates { display: grid; grid-template-columns: auto auto; gap: 1mm 6mm; align-content: start; align-items: baseline }
  .dates dd { text-align: end; font-weight: 600 }
  table { width: 100%; border-collapse: collapse }
  :lang(en), :lang(tr) { font-variant-numeric: tabular-nums }
  /* Digits stand below each other in a Persian table too. */
  th { width: 1%; padding: 0 0 2mm; text-align: right; white-space: nowrap; vertical-align: bottom; border-bottom: .3mm solid #16181d }
  td { padding: 2.4mm 0; text-align: right; vertical-align: top; border-bottom: .2mm solid #d9dce1 }
  th + th, td + td { padding-inline-start: 4mm }
  td:not(.name) { white-space: nowrap; overflow-wrap: normal }
  th:first-child, td.name { width: auto; text-align: start }
  .name { font-weight: 600; white-space: pre-wrap }
  .unit { color: #5b6270 }
  tr { break-inside: avoid }
  .sums { display: grid; grid-template-columns: auto auto; gap: 1.5mm 10mm; width: fit-content; margin: 5mm 0 0; margin-inline-start: auto; break-inside: avoid }
  .sums dd { text-align: right }
  .sums .total { padding-top: 2.5mm; border-top: .3mm solid #16181d; font-size: 14pt; font-weight: 700; color: inherit }
  .sums .total + .total { margin-inline-start: -10mm; padding-inline-start: 10mm }
  .terms { margin-top: 10mm; white-space: pre-wrap }
  h2 { margin-bottom: 1mm; font-size: 10pt }
  footer { margin-top: 10mm; break-inside: avoid }
  @media screen and (max-width: 560px) {
    .about { grid-template-columns: minmax(0, 1fr) }
    .dates { width: fit-content }
    thead { display: none }
    tbody, tr { display: block }
    tr { display: flex; flex-wrap: wrap; gap: 0 4mm; padding: 2.4mm 0; border-bottom: .2mm solid #d9dce1 }
    td, td + td { padding: 0; border: 0 }
    td.name { width: 100% }
    td[data-label]::before { content: attr(data-label) ' '; color: #5b6270 }
    td:last-child { margin-inline-start: auto; font-weight: 600 }
    td:empty { display: none }
    .sums { width: auto; grid-template-columns: minmax(0, 1fr) auto }
  }
`

/** Persian offers say it in a word. */
function nameOfCurrency(currency: string, language: Language) {
  if (language !== 'fa') return currency
  if (currency === 'IRR') return 'ریال'
  return new Intl.DisplayNames(locales.fa, { type: 'currency' }).of(currency) ?? currency
}

interface Reader {
  language: Language
  /** An address that holds all of the picture. */
  logo?: string
  author: { full_name: string; email: string }
  /** That of the author, by whose clock it has its date. */
  timeZone: string
}

/** Keeps its own direction, whatever stands beside it. */
const apart = (text: string) => `<bdi>${escapeHtml(text)}</bdi>`

/** What a customer is offered, on paper or in a mail. Nothing of it says what people here think of them. */
export function quotePage(
  { snapshot, version, created_date }: RecordOf<'CrmQuoteVersion'>,
  { language, logo, author, timeZone }: Reader,
) {
  const { currency, lines, breakdown, total, validUntil, terms, title } = snapshot
  const t = textIn(language)
  const format = createCrmFormatters(usualConventions(language, language === 'fa' ? 'jalali' : 'gregorian', timeZone))
  const digits = minorDigitsOf(currency)
  /** With as many places as this currency has, so that the numbers stand below each other. */
  const amount = (value: Decimal, sign = '') => {
    const held = value.split('.')[1]?.length ?? 0
    const number = format.decimal(roundDecimal(value, Math.max(held, digits)))
    return `<bdi dir="ltr">${sign}${number}</bdi>`
  }
  const percent = (bps: number) => (bps ? apart(format.percent(bps)) : '')
  const isDiscounted = lines.some(({ discountBps }) => discountBps)
  const isTaxed = lines.some(({ taxBps }) => taxBps)

  const head = [t('Quantity'), t('Unit price'), isDiscounted && t('Discount'), isTaxed && t('Tax'), t('Amount')]
  const rows = lines.map(
    ({ name, unit, quantity, unitPrice, discountBps, taxBps, total }) => `<tr>
      <td class="name"><bdi>${escapeHtml(name)}</bdi></td>
      <td>${apart(format.decimal(quantity))} <span class="unit">${apart(unit)}</span></td>
      <td data-label="×">${amount(unitPrice)}</td>
      ${isDiscounted ? `<td data-label="${t('Discount')}">${percent(discountBps)}</td>` : ''}
      ${isTaxed ? `<td data-label="${t('Tax')}">${percent(taxBps)}</td>` : ''}
      <td>${amount(total)}</td>
    </tr>`,
  )
  const sums = [
    [t('Items before discounts'), breakdown?.gross],
    [t('Discount'), breakdown?.lineDiscount, '−'],
    [t('Tax'), breakdown?.tax],
  ] as const
  const isMore = isDiscounted || isTaxed
  const facts = [
    [t('Date'), apart(format.instant(created_date, { dateStyle: 'long' }))],
    [t('Version'), apart(format.decimal(String(version)))],
    ...(validUntil ? [[t('Valid through'), apart(format.dateOnly(validUntil, { dateStyle: 'long' }))] as const] : []),
  ]
  const by = [author.full_name, author.email].filter(Boolean).map(apart).join(' · ')
  return `<!doctype html><html lang="${language}" dir="${directionOf(language)}"><head><meta charset="utf-8">
  <meta name="viewport" content="width=device-width"><title>${escapeHtml(title)}</title><style>${style(language === 'fa' ? 'persian' : 'decimal')}</style></head><body>
    <header>
      <div class="issuer">${logo ? `<img src="${escapeHtml(logo)}" alt="">` : ''}${apart(nameOfParty(snapshot.issuer))}</div>
      <div class="sort">${t('Quotation')}</div>
    </header>
    <div class="about">
      <div>
        <div class="label">${t('For')}</div>
        <div class="customer">${apart(nameOfParty(snapshot.customer))}</div>
        <h1>${apart(title)}</h1>
      </div>
      <dl class="dates">${facts.map(([name, value]) => `<dt>${name}</dt><dd>${value}</dd>`).join('')}</dl>
    </div>
    <table>
      <thead><tr><th>${t('Item')}</th>${head.map(name => (name ? `<th>${name}</th>` : '')).join('')}</tr></thead>
      <tbody>${rows.join('')}</tbody>
    </table>
    <dl class="sums">
      ${sums.map(([name, value, sign = '']) => (isMore && value && compareDecimals(value, '0') ? `<dt>${name}</dt><dd>${amount(value, sign)}</dd>` : '')).join('')}
      <dt class="total">${t('Total')}</dt><dd class="total">${amount(total)} ${apart(nameOfCurrency(currency, language))}</dd>
    </dl>
    ${terms.trim() ? `<div class="terms"><h2>${t('Terms')}</h2><bdi>${escapeHtml(terms)}</bdi></div>` : ''}
    <footer><span class="label">${t('Prepared by')}</span> ${by}</footer>
  </body></html>`
}
