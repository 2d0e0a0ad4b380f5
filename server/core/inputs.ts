import { z } from 'zod'
import { isTimeZone } from '#common/core/text/intlFormatterPool.ts'
import { wrongInput } from '#server/core/errors.ts'

/** Of a record. */
export const id = z.string().min(1).max(200)

/** That on which a change is based: the instant of the record's last write. */
export const revision = z.string().max(50).optional()

/** What people call something. */
export const name = z.string().trim().min(1).max(200)

/** Somebody's address, as it is stored. */
export const email = z.string().trim().toLowerCase().pipe(z.email())

/** The people whom a place or a channel names. */
export const someOf = (address: z.ZodType<string>) =>
  z.array(address).max(5000, 'No more than 5000 people can be named here. Let a team in instead.')

const tooFar = 'This day is too far away.'

/** Nobody plans for centuries, and whatever goes through the days until then would never end. */
export const beforeLong = <Text extends z.ZodType<string>>(text: Text) => text.refine(text => text < '2200', tooFar)

/** A day that people choose, such as 2026-03-21. The database knows no year 0. */
export const day = beforeLong(z.iso.date())
  .refine(day => day >= '0001', tooFar)
  .meta({ examples: ['2026-03-21'] })

/** A time of day, such as 09:00. */
export const dayTime = z
  .string()
  .regex(/^([01]\d|2[0-3]):[0-5]\d$/, 'This is no time of day, such as 22:00.')
  .meta({ examples: ['09:00'] })

export const timeZone = z
  .string()
  .refine(isTimeZone, 'This time zone is not known.')
  .meta({ examples: ['UTC'] })

/**
 * The address of a picture of somebody or of a workspace, as the upload has answered it, or an empty text. Whoever writes to others shows
 * them theirs, so it comes from nowhere else. People reach the server under several addresses: only the path is kept.
 */
export const ownPicture = z
  .string()
  .max(2000)
  .transform(address => address.replace(/^https?:\/\/[^/]+(?=\/uploads\/)/, ''))
  .refine(path => /^(\/uploads\/[0-9a-f]{64})?$/.test(path), 'Please upload the picture.')
  .meta({ examples: [''] })

/** Anything. What has come as JSON can be nothing else: `z.json()` looks at each part of it once more, for which everybody waits. */
export const anyJson = z.unknown().refine(value => value !== undefined) as unknown as ReturnType<typeof z.json>

const MOST_FAULTS = 20
/** As Zod's `validate` does it, which does not say what is wrong. */
const atFirstFault = { reportInput: false, abortEarly: true }

/**
 * What somebody has sent, if it fits. It stops at the first thing that is missing or of another sort: to find them all in a list of a
 * hundred thousand would keep everybody waiting for seconds.
 */
export function accept<Schema extends z.ZodType>(schema: Schema, sent: unknown): z.output<Schema> {
  const { success, data, error } = schema.safeParse(sent, atFirstFault)
  if (success) return data
  throw wrongInput(z.prettifyError({ issues: error.issues.slice(0, MOST_FAULTS) }))
}
