import type { Fact, Held } from '#common/automations/model/facts.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { CustomerContactPoint } from '#common/crm/customers/records.ts'
import { PROPERTY_TYPES, type PropertyMoney, type PropertyReference } from '#common/crm/properties/propertyTypes.ts'
import type { PropertyKind, PropertySchema, PropertyTarget } from '#common/crm/properties/records.ts'
import type { CrmField, FieldKind, FieldType } from '#common/crm/records/fields.ts'

type Property = Pick<RecordOf<'CrmProperty'>, 'id' | 'key' | 'name' | 'version' | 'current'>

/** What a field is called that a workspace has defined. No other field begins so. */
export const ownName = (key: string) => `own_${key}`
export const isOwnName = (name: string) => name.startsWith('own_')

/** There is no room for them in a list, or they need a look at something else. */
const withoutColumn: readonly FieldType[] = ['textarea', 'reference', 'place']

/** A property as the field that it is: nobody has to know who has thought of it. */
export function toField({ id, key, name, version, current }: Property & { current: PropertySchema }): CrmField {
  const { labelFa, type, options, visibility, visibleWhen, numberPolicy } = current
  const { field, hasOptions, range, most } = PROPERTY_TYPES[type]
  const { minimum, maximum } = numberPolicy ?? {}
  const isFound = visibility === 'SHARED' && !visibleWhen && ['choice', 'choices', 'flag'].includes(field)
  return {
    name: ownName(key),
    title: [name, labelFa || name, name],
    type: current.catalogRole === 'IMAGE' ? 'image' : field,
    uses: isFound ? ['filter', 'history'] : ['history'],
    ...(!withoutColumn.includes(field) && { column: ownName(key) }),
    ...(hasOptions && { options: options ?? [] }),
    ...(most && { most }),
    ...((range || numberPolicy) && { range: range ?? [minimum, maximum] }),
    own: { id, version, schema: current },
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

/** Those that were retired. */
export const formerFieldsOf = (properties: readonly RecordOf<'CrmProperty'>[], target: PropertyTarget) =>
  ownFieldsOf(
    properties.flatMap(property => (property.archived ? { ...property, archived: false } : [])),
    target,
  )

/** The same, called so: people still meet them in what goes on asking for them. */
export const retiredFieldsOf = (properties: readonly RecordOf<'CrmProperty'>[], target: PropertyTarget) =>
  formerFieldsOf(properties, target).map((field): CrmField => {
    const [english, persian, turkish] = field.title
    return {
      ...field,
      title: [`${english} (retired)`, `${persian} (کنارگذاشته)`, `${turkish} (kullanımdan kalktı)`],
    }
  })

/** What conditions compare of a field of a customer or a record. The amount of a record has its currency beside it. */
export function toFact({ type }: CrmField, value: unknown, beside: Fact['currency']): Fact {
  const is = held(type, value)
  if (type === 'money') return { is, currency: beside }
  if (type !== 'price' || is === null) return { is }
  const { currency, unit } = value as PropertyMoney
  return { is, currency: unit === 'TOMAN' ? unit : currency }
}

function held(type: FieldType, value: unknown): Held {
  if (value === null || value === undefined) return null
  if (type === 'flag') return String(!!value)
  if (type === 'price') return (value as PropertyMoney).amount
  if (type === 'reference') return (value as PropertyReference).id
  if (type === 'contacts') return (value as CustomerContactPoint[]).map(point => point.value)
  return type === 'place' || type === 'image' ? 'set' : (value as Held)
}

/** What says of something that it has a value there, or that this is one of its options. An empty text stands for what was cleared. */
export const markOf = ({ name, own }: CrmField, option?: string) =>
  `${own!.id}/${name}${option === undefined ? '' : `=${option}`}`
/** All by which a value is found. Of what some do not see there, nobody finds it. */
export const marksOf = (field: CrmField, value: unknown) =>
  field.uses.includes('filter')
    ? [markOf(field), ...[(value ?? '') as string | string[]].flat().map(option => markOf(field, String(option)))]
    : []
/** The name of the field of which a mark tells, and the option. */
export function readMark(mark: string) {
  const [, name = '', , option] = /^[^/]*\/([^=]*)(=(.*))?$/s.exec(mark) ?? []
  return { name, option }
}
