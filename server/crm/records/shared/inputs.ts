import { z } from 'zod'
import { isAmount } from '#common/crm/records/isAmount.ts'

export const amount = z
  .string()
  .refine(isAmount, 'This is no amount, such as 1250.50.')
  .transform(amount => amount.replace(/^0+(?=\d)/, '')) // "007" would be a code, which no sum counts
  .meta({ examples: ['12.50'] })

export const currency = z
  .string()
  .regex(/^[A-Z]{3}$/, 'This is no currency, such as EUR.')
  .meta({ examples: ['EUR'] })
