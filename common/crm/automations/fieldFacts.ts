import { comparisons, yesNo } from '#common/automations/catalogue/comparisons.ts'
import type { ParameterKind, RuleFact } from '#common/automations/catalogue/featureRules.ts'
import type { Words } from '#common/core/text/words.ts'
import type { PropertyTarget } from '#common/crm/properties/records.ts'
import { type CrmField, FIELD_KINDS, type FieldKind, fieldsOf, type FieldType } from '#common/crm/records/fields.ts'
import { recordStatusLabel } from '#common/crm/records/recordLabels.ts'

const { equal, filled, partly, text, number, day, id } = comparisons
type Way = Pick<RuleFact, 'operators' | 'kind' | 'values' | 'isMoney'>

const written: Way = { operators: text }
const counted: Way = { operators: [...number, ...filled], kind: 'number' }
const paid: Way = { ...counted, isMoney: true }
const chosen = (kind: ParameterKind): Way => ({ operators: id, kind })
/** People can only ask whether there is something. */
const there: Way = { operators: filled }

const ways: Record<FieldType, Way> = {
  text: written,
  textarea: written,
  email: written,
  phone: written,
  website: written,
  contacts: written,
  word: { operators: id },
  choice: { operators: id },
  currency: { operators: id },
  choices: { operators: [...partly, ...filled] },
  number: counted,
  money: paid,
  price: paid,
  formula: counted,
  day: { operators: day, kind: 'day' },
  instant: { operators: ['before', 'after', 'between', ...filled], kind: 'day' },
  flag: yesNo,
  person: { operators: [...equal, 'is_me', ...filled], kind: 'person' },
  stage: chosen('stage'),
  queue: chosen('queue'),
  lifecycle: chosen('lifecycle'),
  territory: chosen('territory'),
  team: there,
  customer: there,
  pipeline: there,
  place: there,
  reference: there,
  image: there,
}

const wordsOf = (value: string): Words => [
  recordStatusLabel(value, 'en'),
  recordStatusLabel(value, 'fa'),
  recordStatusLabel(value, 'tr'),
]

/** How conditions ask for a field of a customer or a record. */
export function factOfField({ title, type, options, others = [], own }: CrmField): Omit<RuleFact, 'read'> {
  const values =
    options &&
    Object.fromEntries([...options, ...others].map(each => [each, own ? ([each, each, each] as Words) : wordsOf(each)]))
  return { name: title, ...ways[type], ...(values && { values }) }
}

/** What conditions call the fields of a kind, or of a target of properties: `deal.amount`, `customer.kind`, `record.own_fee`. */
export const factPrefix = (kind: FieldKind | PropertyTarget) => `${kind.toLowerCase()}.`

const read: RuleFact['read'] = ({ fieldOf }, { field }) => fieldOf?.(field)

/** A deal has an owner too. */
const ofCustomer = ([english, persian, turkish]: Words): Words => [
  `${english} of the customer`,
  `${persian} مشتری`,
  `${turkish} (müşteri)`,
]

/** A field of the customer, as conditions call it that are about one of their records. */
export const askOfCustomer = (field: CrmField): CrmField => ({
  ...field,
  name: factPrefix('CUSTOMER') + field.name,
  title: ofCustomer(field.title),
})

const builtIn = FIELD_KINDS.flatMap(kind =>
  fieldsOf(kind).flatMap(field => {
    if (field.type === 'customer' || field.type === 'pipeline' || field.uses.includes('remark')) return []
    const fact = { ...factOfField(field), read }
    return [
      [factPrefix(kind) + field.name, kind === 'CUSTOMER' ? { ...fact, name: ofCustomer(fact.name) } : fact] as const,
    ]
  }),
)

/** All that a workspace has thought of itself stands here as one: the editor knows which there are. */
const own = (name: Words): RuleFact => ({
  name,
  operators: [...new Set(Object.values(ways).flatMap(({ operators }) => operators))],
  read,
})

export const crmFacts: Readonly<Record<string, RuleFact>> = {
  ...Object.fromEntries(builtIn),
  'record.own_*': own(['Property of the record', 'ویژگی پرونده', 'Kaydın alanı']),
  'customer.own_*': own(['Property of the customer', 'ویژگی مشتری', 'Müşterinin alanı']),
}

/** Of what conditions can ask where something has happened to records of this kind. */
export const factsAbout = (kind: FieldKind) => {
  const named = Object.keys(crmFacts)
  return [factPrefix(kind), 'record.own_', 'customer.'].flatMap(prefix => named.filter(name => name.startsWith(prefix)))
}
