import { z } from 'zod'
import { isDecimal } from '#common/core/decimals.ts'
import { PRICE_SOURCE_KINDS } from '#common/crm/commercial/pricing/priceSources.ts'
import {
  CHARGE_BASES,
  MOST_CHARGES,
  MOST_CYCLES,
  MOST_QUOTE_LINES,
  RECURRENCES,
  TAX_BASES,
} from '#common/crm/commercial/records.ts'
import { PRODUCT_KINDS } from '#common/crm/products/records.ts'
import { day, email, id } from '#server/core/inputs.ts'
import { amount, currency } from '#server/crm/records/shared/inputs.ts'

const MOST_ATTRIBUTES = 50

const bps = z.int().min(0).max(10_000)
const duties = {
  taxBps: bps.optional(),
  levyBps: bps.optional(),
  taxBase: z.enum(TAX_BASES).optional(),
  levyBase: z.enum(TAX_BASES).optional(),
  documentDiscountEligible: z.boolean().optional(),
}
const line = {
  ...duties,
  name: z.string().trim().min(1).max(500),
  unit: z.string().trim().max(50),
  quantity: amount,
  unitPrice: amount,
  discountBps: bps,
  discountAmount: amount.nullish(),
  taxBps: bps,
  description: z.string().max(4000).optional(),
  itemKind: z.enum(PRODUCT_KINDS).optional(),
  /** Each is checked by its field. */
  attributes: z
    .record(z.string().max(100), z.unknown())
    .refine(fields => Object.keys(fields).length <= MOST_ATTRIBUTES, 'No item has so many fields.')
    .optional(),
}
const charge = {
  ...duties,
  label: z.string().trim().min(1).max(200),
  basis: z.enum(CHARGE_BASES),
  amount: amount.optional(),
  rateBps: bps.optional(),
}
const fields = {
  currency,
  terms: z.string().max(20_000),
  validUntil: day.nullable(),
  documentDiscount: z.object({ kind: z.enum(['AMOUNT', 'PERCENT']), value: amount }).optional(),
  seller_email: email.optional(),
  recurrence: z
    .object({ frequency: z.enum(RECURRENCES), startDate: day, cycles: z.int().min(1).max(MOST_CYCLES) })
    .optional(),
  amendsQuoteId: id.optional(),
}

const areApart = (all: { id?: string }[]) => {
  const ids = all.flatMap(({ id }) => id ?? [])
  return new Set(ids).size === ids.length
}

/** As people type it. */
export const typedDocument = z.object({
  ...fields,
  displayUnit: z.literal('TOMAN').optional(),
  lines: z
    .array(z.object({ ...line, id: id.optional() }))
    .min(1)
    .max(MOST_QUOTE_LINES)
    .refine(areApart, 'Two items have the same id.'),
  charges: z
    .array(
      z
        .object({ ...charge, id: id.optional() })
        .refine(
          ({ basis, amount, rateBps }) => (basis === 'FIXED' ? amount : rateBps) !== undefined,
          'A charge has an amount or a rate.',
        ),
    )
    .max(MOST_CHARGES)
    .refine(areApart, 'Two charges have the same id.')
    .optional(),
})

const decimal = z
  .string()
  .refine(isDecimal)
  .meta({ examples: ['12.50'] })
const named = z.object({ name: z.string() })
const breakdown = z.object({
  gross: decimal,
  lineDiscount: decimal,
  documentDiscount: decimal,
  net: decimal,
  charges: decimal,
  tax: decimal,
  levy: decimal,
})
const calculated = { id, documentDiscount: decimal.optional(), total: decimal }

/** As it is kept. */
export const storedDocument = z.object({
  ...fields,
  calculationVersion: z.union([z.literal(3), z.literal(1)]),
  issuer: named,
  customer: named,
  lines: z.array(z.object({ ...line, ...calculated, lineDiscount: decimal })),
  charges: z.array(z.object({ ...charge, ...calculated })).optional(),
  breakdown,
  total: decimal,
  amends: z.object({ name: z.string(), version: z.int(), replaces: z.boolean().optional() }).optional(),
  presentation: z
    .object({
      money: z
        .object({
          currency: z.string(),
          total: decimal,
          lines: z.array(z.record(z.string(), decimal)),
          charges: z.array(z.record(z.string(), decimal)).optional(),
          breakdown,
        })
        .optional(),
      displayUnit: z.string().optional(),
      seller: z.string().optional(),
      lineKinds: z.array(z.object({ lineId: id, kind: z.string() })),
      attributes: z.array(
        z.object({
          lineId: id,
          key: z.string(),
          label: z.string(),
          labelFa: z.string().optional(),
          value: z.union([z.string(), z.number(), z.boolean()]).nullish(),
        }),
      ),
    })
    .optional(),
})

export const pricingSelection = z.object({
  sourceKind: z.enum(PRICE_SOURCE_KINDS),
  productId: id.optional(),
  bookId: id.optional(),
  overrideReason: z.string().trim().max(1000).optional(),
})

export const storedPricing = pricingSelection.extend({
  listed: z.object({ discountBps: bps, taxBps: bps }).optional(),
  isUsual: z.boolean().optional(),
  insteadOf: amount.optional(),
})
