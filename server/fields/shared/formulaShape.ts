import { z } from 'zod'
import { FORMULA_OPERATIONS } from '#common/fields/formula.ts'

const decimal = z.string().regex(/^-?(0|[1-9]\d{0,19})(\.\d{1,10})?$/, 'This is no number, such as 12.5.')
const input = z.union([
  z.object({ literal: decimal }),
  z.object({ property: z.string().max(200), key: z.string().max(200).optional() }),
])

/** What people say of a computed field. */
export const formulaShape = z.union([
  z.object({ op: z.enum(FORMULA_OPERATIONS), args: z.tuple([input, input]) }),
  z.object({ rollup: z.literal('DEAL_COUNT') }),
  z.object({ rollup: z.literal('WON_AMOUNT'), currency: z.string().regex(/^[A-Z]{3}$/) }),
  z.object({ literal: decimal }),
])
