import type { Held } from '#common/automations/model/facts.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { CustomerContactPoint } from '#common/crm/customers/records.ts'
import { PROPERTY_TYPES, type PropertyMoney, type PropertyReference } from '#common/crm/properties/propertyTypes.ts'
import type { PropertyKind, PropertySchema, PropertyTarget } from '#common/crm/properties/records.ts'
import type { CrmField, FieldKind } from '#common/crm/records/fields.ts'

type Property = Pick<RecordOf<'CrmProperty'>, 'id' | 'key' | 'name' | 'current'>

/** What a field is called that a workspace has defined. No other field begins so. */
export const ownName = (key: string) => `own_${key}`
export const isOwnName = (name: string) => name.startsWith('own_')

/** A property as the field that it is: nobody has to know who has thought of it. */
export function toField({ id, key, name, current }: Property & { current: PropertySchema }): CrmField {
  const { labelFa, type, options, visibility, visibleWhen, numberPolicy } = current
  const { field, hasOptions, range, most } = PROPERTY_TYPES[type]
  const { minimum, maximum } = numberPolicy ?? {}
  const isFound = visibility === 'SHARED' && !visibleWhen && field === 'choice'
  return {
    name: ownName(key),
    title: [name, labelFa || name, name],
    type: current.catalogRole === 'IMAGE' ? 'image' : field,
    uses: isFound ? ['filter', 'history'] : ['history'],
    ...(hasOptions && { options: options ?? [] }),
    ...(most && { most }),
    ...((range || numberPolicy) && { range: range ?? [minimum, maximum] }),
    own: { id, schema: current },
  }
}

export const targetOf = (kind: FieldKind): PropertyTarget => (kind === 'CUSTOMER' ? kind : 'RECORD')

const kinds: Record<string, PropertyKind> = { CUSTOMER: 'CrmCustomer', RECORD: 'CrmRecord', PRODUCT: 'CrmProduct' }
/** Where its values lie. */
export const kindOfTarget = (target: PropertyTarget): PropertyKind => kinds[target] ?? 'CrmEntry'

/** The fields that a workspace has defined for these, in the order in which it has done so. What was retired is left out. */
export const ownFieldsOf = (properties: readonly RecordOf<'CrmProperty'>[], target: PropertyTarget) =>
  properties.flatMap(({ current, ...property }) =>
    current?.target === target && !property.archived ? toField({ ...property, current }) : [],
  )

/** What conditions compare of a field of a customer or a record. */
export function toFact({ type }: CrmField, value: unknown): Held {
  if (value === null || value === undefined) return null
  if (type === 'flag') return String(!!value)
  if (type === 'price') return (value as PropertyMoney).amount
  if (type === 'reference') return (value as PropertyReference).id
  if (type === 'contacts') return (value as CustomerContactPoint[]).map(point => point.value)
  return type === 'place' || type === 'image' ? 'set' : (value as Held)
}
