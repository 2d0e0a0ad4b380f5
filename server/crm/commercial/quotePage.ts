/*
 * Draws a version of a quotation as one complete HTML page. The facts, rows, sums and blocks are
 * made into markup first and put into the page at the end. Names and typed texts pass through
 * `escapeHtml`, often by way of `apart`, which also keeps a Latin name or a number in order on a
 * page that runs from right to left. Wording, digits and calendar follow the reader's language,
 * and the author's time zone decides the date.
 */
import { currencyName, spokenCurrency } from '#common/core/currencies.ts'
import type { Decimal } from '#common/core/decimals.ts'
import type { RecordOf } from '#common/core/records.ts'
import { directionOf, type Language } from '#common/core/text/language.ts'
import { locales } from '#common/core/text/numbers.ts'
import { agreementRows } from '#common/crm/commercial/agreementRows.ts'
import { inPlacesOf } from '#common/crm/commercial/calculateQuotation.ts'
import { inPresentedUnit, sumRows } from '#common/crm/commercial/paper/quotationRows.ts'
import {
  defaultQuoteTemplateLayout,
  newQuoteTemplate,
  type QuoteTemplateBlock,
  type QuoteTemplateContent,
} from '#common/crm/commercial/paper/records.ts'
import {
  nameOfParty,
  type QuotationBreakdown,
  type QuotationCharge,
  type QuotationLine,
} from '#common/crm/commercial/records.ts'
import { createCrmFormatters, usualConventions } from '#common/crm/foundation/display.ts'
import { type RecordStatus, recordStatusLabel, taxBasisLabel } from '#common/crm/records/recordLabels.ts'
import { escapeHtml } from '#server/core/outside/escapeHtml.ts'
import { textIn } from '#server/crm/commercial/paper/copy.ts'
import { paperStyle } from '#server/crm/commercial/paper/paperStyle.ts'

/** Persian offers say it in a word. */
function nameOfCurrency(currency: string, language: Language) {
  // `Intl.DisplayNames` throws for a currency code that has not three letters, so TOMAN must not
  // reach the last line.
  if (currency === 'TOMAN' || language !== 'fa') return currencyName(currency, language)
  if (currency === 'IRR') return spokenCurrency(currency, language)
  return new Intl.DisplayNames(locales.fa, { type: 'currency' }).of(currency) ?? currency
}

interface Reader {
  language: Language
  /** An address that holds all of the picture. */
  logo?: string
  author: { full_name: string; email: string }
  /** That of the author, by whose clock it has its date. */
  timeZone: string
  /** Missing of an older version, which has none of its own. */
  status?: RecordStatus
  /**
   * Without one the page is drawn with `newQuoteTemplate`.
   */
  template?: QuoteTemplateContent
}

type Offered = Pick<RecordOf<'CrmQuoteVersion'>, 'snapshot' | 'version' | 'created_date' | 'registration'>

/** Keeps its own direction, whatever stands beside it. */
const apart = (text: string) => `<bdi>${escapeHtml(text)}</bdi>`
/**
 * Skips what is false, empty or missing, so callers can write `condition && text`. The facts must
 * be markup already, as nothing is escaped here.
 */
const small = (facts: readonly (string | false | undefined)[]) =>
  facts.map(fact => (fact ? `<small>${fact}</small>` : '')).join('')

/** What a customer is offered, on paper or in a mail. Nothing of it says what people here think of them. */
export function quotePage({ snapshot, version, created_date, registration }: Offered, reader: Reader) {
  const { language, logo, author, timeZone, status, template = newQuoteTemplate } = reader
  // Lines, charges and total are taken from here, so that rows and sums agree. `snapshot` itself
  // is read again just for the agreement rows, the two parties and the registration number.
  const presented = inPresentedUnit(snapshot)
  const { currency, lines, charges = [], total, validUntil, terms, title, presentation } = presented
  // The standard layout serves the drawing alone. The heading further down asks `template.layout`
  // itself, and calls a quotation without one by the plain name.
  const layout = template.layout ?? defaultQuoteTemplateLayout
  const t = textIn(language)
  const format = createCrmFormatters(
    usualConventions(language, language === 'fa' ? 'jalali' : 'gregorian', timeZone),
    language,
  )
  /** So that the numbers stand below each other. */
  const amount = (value: Decimal, sign = '') =>
    `<bdi dir="ltr">${sign}${format.decimal(inPlacesOf(currency, value))}</bdi>`
  // Zero and missing both give an empty text, so the cell stays blank and does not say 0 %.
  const percent = (bps = 0) => (bps ? apart(format.percent(bps)) : '')
  const sum = `${amount(total)} ${apart(nameOfCurrency(currency, language))}`
  // A discount is either a share or a fixed amount, and one line with either brings the column for
  // the whole table.
  const isDiscounted = lines.some(({ discountBps, discountAmount }) => discountBps || discountAmount)
  // Charges count here too: a taxed delivery needs the column even if no line is taxed.
  const isTaxed = [...lines, ...charges].some(({ taxBps }) => taxBps)

  /** What is special about the taxes of an item. */
  const duties = ({ taxBps, taxBase, levyBps, levyBase }: QuotationLine | QuotationCharge) => [
    !!taxBps && taxBase && taxBase !== 'DISCOUNTED_NET' && `${t('Tax')}: ${taxBasisLabel(taxBase, language)}`,
    !!levyBps && `${t('Levy')} ${percent(levyBps)}`,
    !!levyBps && levyBase && levyBase !== 'DISCOUNTED_NET' && `${t('Levy')}: ${taxBasisLabel(levyBase, language)}`,
  ]
  // Goes by type and not by truth, since false and 0 are answers to be printed, as “No” and as a
  // zero in the reader's digits.
  const say = (value: string | number | boolean) => {
    if (typeof value === 'boolean') return t(value ? 'Yes' : 'No')
    return typeof value === 'number' ? format.decimal(String(value)) : value
  }
  // The attributes of all lines lie in one list and are picked out by line id. Only a missing or
  // empty value is passed over, and the Persian label falls back to the other one.
  const attributesOf = (id: string) =>
    (presentation?.attributes ?? []).flatMap(({ lineId, label, labelFa, value }) =>
      lineId === id && value != null && value !== ''
        ? `${apart((language === 'fa' && labelFa) || label)}: ${apart(say(value))}`
        : [],
    )
  const cell = (name: string, content: string) => `<td data-label="${name}">${content}</td>`
  // The head of the table asks the same two questions. Both have to change together, or amounts
  // slide under the wrong heading; an empty text still makes a cell.
  const optional = (discount: string, tax: string) =>
    (isDiscounted ? cell(t('Discount'), discount) : '') + (isTaxed ? cell(t('Tax'), tax) : '')
  // Charges follow the lines and leave quantity and unit price blank, so that their amount lands
  // in the last column. With discount and tax shown, each row has six cells, without them four,
  // just as the head has.
  const rows = [
    ...lines.map(line => {
      const { id, name, description, unit, quantity, unitPrice, discountBps, discountAmount, lineDiscount, taxBps } =
        line
      const details = [description && apart(description), ...attributesOf(id), ...duties(line)]
      // A fixed discount is shown as the amount worked out for the line, any other as a
      // percentage.
      return `<tr><td class="name"><bdi>${escapeHtml(name)}</bdi>${small(details)}</td>
        <td>${apart(format.decimal(quantity))} <span class="unit">${apart(unit)}</span></td>
        ${cell('×', amount(unitPrice))}
        ${optional(discountAmount ? amount(lineDiscount) : percent(discountBps), percent(taxBps))}
        <td>${amount(line.total)}</td></tr>`
    }),
    ...charges.map(
      charge => `<tr><td class="name"><bdi>${escapeHtml(charge.label)}</bdi>${small(duties(charge))}</td>
        <td></td><td></td>${optional('', percent(charge.taxBps))}<td>${amount(charge.total)}</td></tr>`,
    ),
  ]
  const head = [t('Quantity'), t('Unit price'), isDiscounted && t('Discount'), isTaxed && t('Tax'), t('Amount')]
  // The type asks for a name for each required part of the breakdown, so a new part does not
  // compile until it has one. `sumRows` decides which of them are printed, and the parts it marks
  // as taken get a minus.
  const sums: { [Part in keyof QuotationBreakdown]: string } = {
    gross: t('Items before discounts'),
    lineDiscount: t('Item discounts'),
    documentDiscount: t('Document discount'),
    net: t('Items after discounts'),
    charges: t('Shipping and extra charges'),
    tax: t('Tax'),
    levy: t('Levy'),
  }
  const number = format.decimal(String(version))
  // The creation is a moment, so its date depends on the time zone: 22:00 UTC is already the next
  // day in Tehran. `validUntil` is a plain day and is formatted without a clock, or it could shift
  // by one.
  const facts = [
    [t('Date'), apart(format.instant(created_date, { dateStyle: 'long' }))],
    ...(validUntil ? [[t('Valid through'), apart(format.dateOnly(validUntil, { dateStyle: 'long' }))] as const] : []),
    [t('Version'), apart(status ? `${number} · ${recordStatusLabel(status, language)}` : number)],
    ...(presentation?.seller ? [[t('Seller'), apart(presentation.seller)] as const] : []),
    ...agreementRows(snapshot, language, format).map(({ name, text }) => [name, escapeHtml(text)] as const),
  ]
  // Empty parts go before `apart` wraps them: an empty `<bdi>` is still text, and would leave a
  // dot with nothing beside it.
  const by = [author.full_name, author.email].filter(Boolean).map(apart).join(' · ')
  const [issuer, customer] = [snapshot.issuer, snapshot.customer].map(nameOfParty) as [string, string]
  // The registration kept beside the snapshot goes before the one inside it.
  const official = registration?.number ?? snapshot.registration?.number
  // These values are markup already and `drawBlock` does not escape them, so a new one must be
  // escaped here. A reference without an official number falls back to the version.
  const bound = {
    NONE: '',
    TITLE: apart(title),
    ISSUER: apart(issuer),
    CUSTOMER: apart(customer),
    REFERENCE: official ? `<bdi dir="ltr">${escapeHtml(official)}</bdi>` : `${t('Version')} ${apart(number)}`,
    TOTAL: sum,
  }
  // A Persian page takes the Persian text unless it is blank; other languages take the first text,
  // or the Persian one if that is empty. A template written in one language thus still prints in
  // the other.
  const inLanguage = (text: string, textFa: string) => (language === 'fa' && textFa.trim() ? textFa : text || textFa)
  function drawBlock(block: QuoteTemplateBlock) {
    if (block.type === 'PAGE_BREAK') return '<div class="break"></div>'
    const text = inLanguage(block.text, block.textFa)
    // A text block can have words, a bound value or both; with NONE just the words are left.
    if (block.type === 'TEXT')
      return `<p class="text">${text ? `<bdi>${escapeHtml(text)}</bdi> ` : ''}${bound[block.binding]}</p>`
    // What remains is the place to sign, under the issuer's name if the block has no text.
    return `<div class="sign"><b>${apart(text || issuer)}</b><span>${t('Name, date and signature')}</span></div>`
  }
  const footer = inLanguage(template.footer, template.footerFa).trim()
  const sort = !template.layout
    ? t('Quotation')
    : layout.variant === 'D02'
      ? t('Service quotation')
      : t('Goods quotation')
  // The style stands in the page itself, so that a mail or a printout needs no stylesheet from
  // elsewhere. Facts, rows, blocks and `by` go in as they are, since they were made into markup
  // above, while the title, logo, terms and footer are escaped on the spot. Blank terms and a
  // blank footer leave no empty box behind.
  return `<!doctype html><html lang="${language}" dir="${directionOf(language)}"><head><meta charset="utf-8">
  <meta name="viewport" content="width=device-width"><title>${escapeHtml(title)}</title><style>${paperStyle(template, language)}</style></head><body${layout.items === 'CARDS' ? ' class="cards"' : ''}>
    <header>
      <div class="issuer">${logo ? `<img src="${escapeHtml(logo)}" alt="">` : ''}${apart(issuer)}</div>
      <div class="sort">${sort}${official ? `<small><bdi dir="ltr">${escapeHtml(official)}</bdi></small>` : ''}</div>
    </header>
    <div class="about">
      <div>
        <div class="label">${t('For')}</div>
        <div class="customer">${apart(customer)}</div>
        <h1>${apart(title)}</h1>
      </div>
      <dl class="dates">${facts.map(([name, value]) => `<dt>${name}</dt><dd>${value}</dd>`).join('')}</dl>
    </div>
    <table>
      <thead><tr><th>${t('Item')}</th>${head.map(name => (name ? `<th>${name}</th>` : '')).join('')}</tr></thead>
      <tbody>${rows.join('')}</tbody>
    </table>
    <dl class="sums">
      ${sumRows(presented)
        .map(
          ({ part, amount: value, isTaken }) => `<dt>${sums[part]}</dt><dd>${amount(value, isTaken ? '−' : '')}</dd>`,
        )
        .join('')}
      <dt class="total">${t('Total')}</dt><dd class="total">${sum}</dd>
    </dl>
    ${terms.trim() ? `<div class="terms"><h2>${t('Terms')}</h2><bdi>${escapeHtml(terms)}</bdi></div>` : ''}
    ${layout.blocks.map(drawBlock).join('')}
    <footer><span class="label">${t('Prepared by')}</span> ${by}${footer ? `<p><bdi>${escapeHtml(footer)}</bdi></p>` : ''}</footer>
  </body></html>`
}
