import { z } from 'zod'
import { isTimeZone } from '#common/core/text/intlFormatterPool.ts'

/** Names a record. */
export const id = z.string().min(1).max(100)

/** Somebody's address, as it is stored. */
export const email = z.string().trim().toLowerCase().pipe(z.email())

/** The people whom a place or a channel names. */
export const someOf = (address: z.ZodType<string>) =>
  z.array(address).max(5000, 'No more than 5000 people can be named here. Let a team in instead.')

/** A time of day, such as 09:00. */
export const dayTime = z
  .string()
  .regex(/^([01]\d|2[0-3]):[0-5]\d$/, 'This is no time of day, such as 22:00.')
  .meta({ examples: ['09:00'] })

export const timeZone = z
  .string()
  .refine(isTimeZone, 'This time zone is not known.')
  .meta({ examples: ['UTC'] })
