import { issuedNumber } from '#common/office/registration.ts'
import type { TaskFields } from '#common/tasks/records.ts'
import type { Reading } from '#server/core/feature.ts'

type Values = NonNullable<TaskFields['custom_fields_values']>

/**
 * The values of a task as they may be stored: an official number stays where it is, and only the register can have given it
 * out. What a copy of a task brings along, or somebody has made up, is none.
 */
export async function keepOfficialNumbers(
  c: Pick<Reading, 'asSystem'>,
  values: Values,
  { id, custom_fields_values: before = {} }: { id?: string; custom_fields_values?: Values },
): Promise<Values> {
  const kept = Object.fromEntries(Object.entries(before).filter(([, value]) => issuedNumber(value)))
  const claims = Object.entries(values).flatMap(([field, value]) => {
    const issued = !(field in kept) && issuedNumber(value)
    return issued ? [{ field, number: issued.number }] : []
  })
  const query = { record_id: id, number: claims.map(({ number }) => number) }
  const entries = claims.length && id ? await c.asSystem.list('OfficialRegistration', { query }) : []
  const unfounded = claims.filter(({ number }) => !entries.some(entry => entry.number === number))
  return { ...values, ...Object.fromEntries(unfounded.map(({ field }) => [field, null])), ...kept }
}
