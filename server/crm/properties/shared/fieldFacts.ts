import type { Fact, Facts } from '#common/automations/model/facts.ts'
import { toFact } from '#common/crm/properties/ownField.ts'
import type { CrmField } from '#common/crm/records/fields.ts'

export const byName = (fields: readonly CrmField[]): ReadonlyMap<string, CrmField> =>
  new Map(fields.map(field => [field.name, field]))

/** Conditions ask for what is stored there, whether that shows or not: so they never go in circles. */
export const factsOf =
  (fields: ReadonlyMap<string, CrmField>, holds: (field: CrmField) => unknown): Facts['factOf'] =>
  ({ field: name }) => {
    const field = fields.get(name)
    const currency = fields.get('currency')
    return field && toFact(field, holds(field), currency && (holds(currency) as Fact['currency']))
  }

/** What is only for the owner of a record, other people see nowhere but in their own. */
export const isOpenTo = ({ own }: CrmField, isOwner: boolean) => isOwner || own?.schema.visibility !== 'OWNER'
