import { type ChosenSeries, issuedNumber } from '#common/office/registration.ts'
import type { TaskFields } from '#common/tasks/records.ts'
import type { Reading } from '#server/core/feature.ts'

type Values = NonNullable<TaskFields['custom_fields_values']>

/**
 * The values of a task as they may be stored: an official number stays where it is, and only the register can have given it
 * out. A copy of a task, or a number that somebody has made up, leaves nothing but the choice of the series.
 */
export async function keepOfficialNumbers(
  c: Pick<Reading, 'asSystem'>,
  values: Values,
  { id, custom_fields_values: before = {} }: { id?: string; custom_fields_values?: Values },
): Promise<Values> {
  const kept = Object.entries(before).filter(([, value]) => issuedNumber(value))
  const isKept = new Set(kept.map(([field]) => field))
  const claimed = Object.entries(values).flatMap(([field, value]) => {
    const issued = !isKept.has(field) && issuedNumber(value)
    return issued ? [{ field, issued }] : []
  })
  const entries =
    claimed.length && id
      ? await c.asSystem.list('OfficialRegistration', {
          query: { record_id: id, number: claimed.map(({ issued }) => issued.number) },
        })
      : []
  const unfounded = claimed.filter(({ issued }) => !entries.some(({ number }) => number === issued.number))
  if (!kept.length && !unfounded.length) return values
  const choices = unfounded.map(({ field, issued: { series_id } }) => [
    field,
    typeof series_id === 'string' ? ({ series_id } satisfies ChosenSeries) : null,
  ])
  return { ...values, ...Object.fromEntries([...choices, ...kept]) }
}
