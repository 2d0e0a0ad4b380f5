import { z } from 'zod'
import { isRealDay } from '#common/core/days.ts'
import { isDecimal } from '#common/core/decimals.ts'
import { type AccountingFacts, type InvoiceLine, RESOURCE_TYPES } from '#common/crm/accounting/records.ts'
import type { Shape } from '#server/core/records/rules.ts'

/** What files leave empty is unknown. */
const orNothing = <Value>(schema: z.ZodType<Value>) =>
  z.preprocess(value => (value === '' ? null : value), schema.nullish())

const text = z.string().trim().max(500)
/** "007" would be a code, which no sum counts. */
export const amount = z
  .string()
  .trim()
  .transform(text => text.replace(/^(-?)0+(?=\d)/, '$1'))
  .refine(text => isDecimal(text) && text.length <= 40, 'An amount is written like 1250.50, as text.')
  .meta({ examples: ['12.50'] })
export const day = z
  .string()
  .refine(isRealDay, 'A day is written like 2026-03-21.')
  .meta({ examples: ['2026-03-21'] })

export const externalId = z.string().trim().min(1).max(191)

const lines: Shape<InvoiceLine> = {
  productCode: orNothing(text),
  quantity: orNothing(amount),
  unit: orNothing(text),
  net: orNothing(amount),
  cost: orNothing(amount),
}
export const facts: Shape<AccountingFacts> = {
  status: z.string().trim().min(1).max(100),
  number: orNothing(text),
  label: orNothing(text),
  currency: orNothing(z.string().trim().max(20)),
  amountUnit: orNothing(z.string().trim().max(20)),
  total: orNothing(amount),
  paid: orNothing(amount),
  outstanding: orNothing(amount),
  accountExternalId: orNothing(externalId),
  invoiceExternalId: orNothing(externalId),
  issuedOn: orNothing(day),
  dueOn: orNothing(day),
  paidOn: orNothing(day),
  net: orNothing(amount),
  creditLimit: orNothing(amount),
  lines: z.array(z.object(lines)).max(1000).nullish(),
  receipts: z
    .array(z.object({ amount, on: orNothing(day) }))
    .max(1000)
    .nullish(),
}

/** A day means its beginning. */
const instant = z
  .union([z.iso.datetime({ offset: true }), day])
  .transform(text => new Date(text).toISOString())
  .meta({ examples: ['2026-03-21T08:30:00.000Z'] })

/** What a file or a program says of one record. */
export const row = z.strictObject({
  resourceType: z.enum(RESOURCE_TYPES),
  externalId,
  sourceGeneration: externalId,
  sourceVersion: externalId,
  /** As many observations as the source knows of. Without it, that is not asked. */
  expectedResourceRevision: orNothing(z.coerce.number().int().min(0)),
  asOf: instant,
  facts: z.object(facts),
})
export type ObservedRow = z.output<typeof row>
