import { toDecimal } from '#common/core/decimals.ts'
import type { toField } from '#common/crm/properties/ownField.ts'
import { tooManyPlaces, valueUnfit } from '#server/crm/properties/errors.ts'
import { schemaOf } from '#server/crm/records/shared/fieldShape.ts'

/** Refuses what does not fit a field, and answers it as it is stored. Nothing is rounded. */
export function checkValue(field: ReturnType<typeof toField>, value: unknown) {
  const { success, data } = schemaOf(field).safeParse(value)
  if (!success) throw valueUnfit(field.title[0])
  const { decimalPlaces } = field.own!.schema.numberPolicy ?? {}
  const places = typeof data === 'number' ? (toDecimal(data).split('.')[1]?.length ?? 0) : 0
  if (decimalPlaces !== undefined && places > decimalPlaces) throw tooManyPlaces(decimalPlaces)
  return data
}
