import {
  addDecimals,
  compareDecimals,
  type Decimal,
  divideDecimal,
  multiplyDecimals,
  subtractDecimals,
} from '#common/core/decimals.ts'
import type { ApprovalCondition, ApprovalRules } from '#common/crm/commercial/approval/records.ts'
import type { StoredPricing, TypedCharge, TypedQuotation } from '#common/crm/commercial/records.ts'

/** What speaks for an approval, for those who decide. */
export type ApprovalReason =
  /** Somebody has chosen another price than this customer has. */
  | { kind: 'MANUAL_OVERRIDE'; name: string; unitPrice: Decimal; insteadOf?: Decimal; overrideReason?: string }
  /** What the item is cheaper by, and how much needs no approval. */
  | { kind: 'DISCOUNT_ABOVE'; name: string; discountBps: number; allowedBps: number }
  /** Or a total in another currency, of which nobody knows whether it is as much. */
  | { kind: 'TOTAL_AT_LEAST'; total: Decimal; currency: string }

interface Offered extends Pick<TypedQuotation, 'currency' | 'lines' | 'documentDiscount'> {
  total: Decimal
  charges?: readonly Partial<TypedCharge>[]
  pricingSelections?: readonly StoredPricing[]
}

const share = (amount: Decimal, bps = 0) => multiplyDecimals(amount, multiplyDecimals(String(bps), '0.0001'))
const larger = (one: Decimal, other: Decimal) => (compareDecimals(one, other) > 0 ? one : other)

/**
 * Whether a quotation needs an approval by these rules, and what speaks for it. Nothing if it needs none. What is still being written can
 * be asked for too.
 */
export function findApprovalReasons(rules: ApprovalRules | null | undefined, offered: Offered) {
  if (!rules?.enabled) return
  const { conditions, conditionMode } = rules
  if (!conditions.length) return []
  const isElsewhere = (condition: ApprovalCondition) =>
    condition.kind === 'TOTAL_AT_LEAST' && condition.currency !== offered.currency
  const hasOwnLimit = conditions.some(condition => condition.kind === 'TOTAL_AT_LEAST' && !isElsewhere(condition))
  const heeded = hasOwnLimit ? conditions.filter(condition => !isElsewhere(condition)) : conditions
  const found = heeded.map(condition => reasonsOf(condition, offered))
  const isMet = (reasons: ApprovalReason[]) => reasons.length > 0
  return (conditionMode === 'ALL' ? found.every(isMet) : found.some(isMet)) ? found.flat() : undefined
}

function reasonsOf(condition: ApprovalCondition, offered: Offered): ApprovalReason[] {
  const { lines, currency, total, pricingSelections } = offered
  switch (condition.kind) {
    case 'MANUAL_OVERRIDE':
      return lines.flatMap(({ name, unitPrice }, at) => {
        const { productId, sourceKind, overrideReason, insteadOf } = pricingSelections?.[at] ?? {}
        const isOwn = !productId || sourceKind === 'MANUAL' || !!overrideReason
        return isOwn ? { kind: 'MANUAL_OVERRIDE' as const, name, unitPrice, insteadOf, overrideReason } : []
      })
    case 'DISCOUNT_ABOVE':
      return findDiscounts(offered, condition.discountBps)
    case 'TOTAL_AT_LEAST':
      return currency !== condition.currency || compareDecimals(total, condition.total) >= 0 ? [condition] : []
  }
}

/** The items that their own discount and that of the document make cheaper by more than this, to the last fraction of a cent. */
function findDiscounts({ lines, charges = [], documentDiscount }: Offered, allowedBps: number): ApprovalReason[] {
  const items = lines.map(line => {
    const gross = multiplyDecimals(line.quantity, line.unitPrice)
    const own = line.discountAmount ?? share(gross, line.discountBps)
    return { line, gross, own, rest: larger(subtractDecimals(gross, own), '0') }
  })
  const sum = (part: 'gross' | 'rest') => addDecimals(items.map(item => item[part]))
  const extra = charges.flatMap(({ basis, amount = '0', rateBps, documentDiscountEligible }) => {
    if (!documentDiscountEligible) return []
    return basis === 'FIXED' ? amount : share(sum(basis === 'LINE_GROSS' ? 'gross' : 'rest'), rateBps)
  })
  const isPart = ({ line }: (typeof items)[number]) => line.documentDiscountEligible !== false
  const whole = addDecimals([...items.filter(isPart).map(({ rest }) => rest), ...extra])
  // Of what is left of each item, the document takes `off` for every `whole`.
  const { kind, value = '0' } = documentDiscount ?? {}
  const asked = kind === 'PERCENT' ? multiplyDecimals(whole, multiplyDecimals(value, '0.01')) : value
  const off = compareDecimals(asked, whole) > 0 ? whole : asked

  return items.flatMap(item => {
    const { line, gross, own, rest } = item
    const isWhole = isPart(item) && compareDecimals(whole, '0') > 0
    // Both sides times `whole`, so that nothing is divided and rounded.
    const taken = isWhole ? addDecimals([multiplyDecimals(own, whole), multiplyDecimals(rest, off)]) : own
    const from = isWhole ? multiplyDecimals(gross, whole) : gross
    if (compareDecimals(taken, share(from, allowedBps)) <= 0) return []
    const discountBps = Math.round(Number(divideDecimal(multiplyDecimals(taken, '10000'), from)))
    return { kind: 'DISCOUNT_ABOVE' as const, name: line.name, discountBps, allowedBps }
  })
}
