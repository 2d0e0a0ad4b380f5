import { newClientRequestId } from '#client/core/data/newClientRequestId.ts'
import type { Decimal } from '#common/core/decimals.ts'
import { calculateQuotation } from '#common/crm/commercial/calculateQuotation.ts'
import { bpsToPercent, percentToBps } from '#common/crm/commercial/percents.ts'
import type { QuotationDocument, TypedQuotation, TypedQuoteLine } from '#common/crm/commercial/records.ts'

/** An item while somebody writes it: a number that is missing, or is none yet, is an empty text. */
export interface TypedLine extends Pick<TypedQuoteLine, 'name' | 'unit'> {
  key: string
  quantity: Decimal
  unitPrice: Decimal
  /** Percentages. */
  discount: Decimal
  tax: Decimal
}

export interface TypedQuote {
  title: string
  customer_id: string
  currency: string
  validUntil: string
  terms: string
  lines: TypedLine[]
}

/** Most items of a quotation bear the same tax. */
export const newLine = (unit: string, before?: TypedLine): TypedLine => ({
  key: newClientRequestId('line'),
  name: '',
  unit,
  quantity: '1',
  unitPrice: '',
  discount: '0',
  tax: before?.tax ?? '0',
})

export const toTypedLines = ({ lines }: QuotationDocument): TypedLine[] =>
  lines.map(({ id, name, unit, quantity, unitPrice, discountBps, taxBps }) => ({
    key: id,
    name,
    unit,
    quantity,
    unitPrice,
    discount: bpsToPercent(discountBps),
    tax: bpsToPercent(taxBps),
  }))

/** Nobody has begun to write it. */
const isBlank = ({ name, unitPrice }: TypedLine) => !name.trim() && !unitPrice

const isWhole = ({ name, quantity, unitPrice, discount, tax }: TypedLine) =>
  !!name.trim() && !!quantity && !!unitPrice && !!discount && !!tax

/** Something is missing, and nothing can be saved without it. */
export const isBegun = (line: TypedLine) => !isBlank(line) && !isWhole(line)

const toLine = ({ name, unit, quantity, unitPrice, discount, tax }: TypedLine): TypedQuoteLine => ({
  name: name.trim(),
  unit: unit.trim(),
  quantity: quantity || '0',
  unitPrice: unitPrice || '0',
  discountBps: percentToBps(discount) ?? 0,
  taxBps: percentToBps(tax) ?? 0,
})

/** As it is saved, or nothing while something is missing. Lines that were only begun are left out. */
export function toDocument({ currency, terms, validUntil, lines }: TypedQuote): TypedQuotation | undefined {
  const written = lines.filter(line => !isBlank(line))
  if (!written.length || written.some(isBegun)) return
  return { currency, terms, validUntil: validUntil || null, lines: written.map(toLine) }
}

/** What all lines come to so far. */
export const sumUp = ({ currency, lines }: Pick<TypedQuote, 'currency' | 'lines'>) =>
  calculateQuotation({ currency, lines: lines.map(toLine) })
