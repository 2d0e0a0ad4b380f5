import { compareDecimals, type Decimal } from '#common/core/decimals.ts'
import type { QuotationBreakdown, QuotationDocument } from '#common/crm/commercial/records.ts'

/** A quotation with the amounts in the unit in which the customer reads them. */
export function inPresentedUnit(document: QuotationDocument): QuotationDocument {
  const money = document.presentation?.money
  if (!money) return document
  const { currency, total, breakdown, lines, charges } = money
  return {
    ...document,
    currency,
    total,
    breakdown,
    lines: document.lines.map((line, at) => ({ ...line, ...lines[at] })),
    charges: document.charges?.map((charge, at) => ({ ...charge, ...charges?.[at] })),
  }
}

/** What makes it less. */
export const taken: readonly (keyof QuotationBreakdown)[] = ['lineDiscount', 'documentDiscount']
const shown = ['gross', ...taken, 'charges', 'tax', 'levy'] as (keyof QuotationBreakdown)[]

/** What leads from the items to the total: only the steps that there are, and none where the total says it all. */
export function sumRows({ breakdown, total }: Pick<QuotationDocument, 'breakdown' | 'total'>) {
  if (!breakdown || !compareDecimals(breakdown.gross, total)) return []
  return shown.flatMap((part): { part: keyof QuotationBreakdown; amount: Decimal; isTaken: boolean }[] =>
    compareDecimals(breakdown[part], '0') ? [{ part, amount: breakdown[part], isTaken: taken.includes(part) }] : [],
  )
}
