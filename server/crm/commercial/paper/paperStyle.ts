import type { Language } from '#common/core/text/language.ts'
import { defaultQuoteTemplateLayout, type QuoteTemplateContent } from '#common/crm/commercial/paper/records.ts'

/** Without a layout of its own, a page is a little smaller than what people choose first. */
const USUAL_POINTS = 10

const fonts = { AUTO: 'Inter, Vazirmatn', PERSIAN: 'Vazirmatn, Inter', LATIN: 'Inter, Vazirmatn' }

/** Each item as a small card: also where a table has no room. */
const cards = (within: string) => `
  ${within} thead { display: none }
  ${within} :is(tbody, tr) { display: block }
  ${within} tr { display: flex; flex-wrap: wrap; gap: 0 1.2em; padding: .7em 0; border-bottom: .2mm solid #d9dce1 }
  ${within} :is(td, td + td) { width: auto; padding: 0; border: 0 }
  ${within} td.name { width: 100% }
  ${within} td[data-label]::before { content: attr(data-label) ' '; color: #5b6270 }
  ${within} td:last-child { margin-inline-start: auto; font-weight: 600 }
  ${within} td:empty { display: none }`

/** How a quotation looks, by the template of a company. All sizes follow from that of its text. */
export function paperStyle({ accent, layout }: Pick<QuoteTemplateContent, 'accent' | 'layout'>, language: Language) {
  const { paper, orientation, marginMm, font, fontSize, pageNumbers } = layout ?? defaultQuoteTemplateLayout
  const digits = language === 'fa' ? 'persian' : 'decimal'
  const numbers = `@bottom-center { content: counter(page, ${digits}) ' / ' counter(pages, ${digits}); font: 8pt ${fonts[font]}; color: #6b7280 }`
  return `
  @page { size: ${paper} ${orientation}; margin: ${marginMm}mm ${marginMm}mm ${marginMm + 2}mm; ${pageNumbers ? numbers : ''} }
  * { box-sizing: border-box }
  html { background: #fff; color: #16181d; font: ${layout ? fontSize : USUAL_POINTS}pt/1.5 ${fonts[font]}, Tahoma, sans-serif; -webkit-print-color-adjust: exact; print-color-adjust: exact }
  :lang(fa) { line-height: 1.8 }
  body { margin: 0 auto; overflow-wrap: anywhere }
  @media screen { body { max-width: 178mm; padding: 12mm 16px } }
  h1, h2, p, dl, dd { margin: 0 }
  header { display: flex; flex-wrap: wrap; justify-content: space-between; align-items: center; gap: 4mm 10mm; padding-bottom: 5mm; border-bottom: .6mm solid ${accent} }
  .issuer { display: flex; align-items: center; gap: 4mm; font-size: 1.2em; font-weight: 700 }
  .issuer img { max-width: 48mm; max-height: 16mm }
  .sort { font-size: 2em; font-weight: 700; line-height: 1.2; color: ${accent} }
  .sort small { display: block; font-size: .5em; font-weight: 400; color: #16181d }
  .about { display: grid; grid-template-columns: minmax(0, 1fr) auto; gap: 6mm 12mm; margin: 8mm 0 }
  dt, th, .label { font-size: .85em; font-weight: 400; color: #5b6270 }
  .customer { font-size: 1.3em; font-weight: 700 }
  h1 { margin-top: 3mm; font-size: 1.1em; font-weight: 400 }
  .dates { display: grid; grid-template-columns: auto auto; gap: 1mm 6mm; align-content: start; align-items: baseline }
  .dates dd { text-align: end; font-weight: 600 }
  table { width: 100%; border-collapse: collapse }
  :lang(en), :lang(tr) { font-variant-numeric: tabular-nums }
  /* Digits stand below each other in a Persian table too. */
  th { width: 1%; padding: 0 0 2mm; text-align: right; white-space: nowrap; vertical-align: bottom; border-bottom: .3mm solid ${accent} }
  td { padding: 2.4mm 0; text-align: right; vertical-align: top; border-bottom: .2mm solid #d9dce1 }
  th + th, td + td { padding-inline-start: 4mm }
  td:not(.name) { white-space: nowrap; overflow-wrap: normal }
  th:first-child, td.name { width: auto; text-align: start }
  .name { font-weight: 600; white-space: pre-wrap }
  .name small { display: block; font-size: .85em; font-weight: 400; color: #5b6270 }
  .unit { color: #5b6270 }
  tr { break-inside: avoid }
  .sums { display: grid; grid-template-columns: auto auto; align-items: baseline; gap: 1.5mm 10mm; width: fit-content; margin: 5mm 0 0; margin-inline-start: auto; break-inside: avoid }
  .sums dd { text-align: right }
  .sums .total { padding-top: 2.5mm; border-top: .3mm solid ${accent}; font-size: 1.4em; font-weight: 700; color: ${accent} }
  .sums .total + .total { margin-inline-start: -10mm; padding-inline-start: 10mm }
  .terms { margin-top: 10mm; white-space: pre-wrap }
  h2 { margin-bottom: 1mm; font-size: 1em }
  .text { margin-top: 6mm; white-space: pre-wrap }
  .sign { display: inline-grid; gap: 16mm; width: 45%; margin: 10mm 0 0; margin-inline-end: 4%; break-inside: avoid }
  .sign span { padding-top: 1mm; border-top: .2mm solid #5b6270; font-size: .85em; color: #5b6270 }
  .break { break-after: page }
  @media screen { .break { margin: 10mm 0; border-top: 1px dashed #d9dce1 } }
  footer { margin-top: 10mm; break-inside: avoid }
  footer p { margin-top: 2mm; font-size: .85em; color: #5b6270; white-space: pre-wrap }
  ${cards('.cards')}
  @media screen and (max-width: 560px) {
    .about { grid-template-columns: minmax(0, 1fr) }
    .dates { width: fit-content }
    .sums { width: auto; grid-template-columns: minmax(0, 1fr) auto }
    ${cards('body')}
  }
`
}
