import { z } from 'zod'
import type { Records, Stored } from '#common/core/records.ts'
import { CONTACT_KINDS } from '#common/crm/customers/records.ts'
import { PROPERTY_REFERENCE_KINDS } from '#common/crm/properties/propertyTypes.ts'
import {
  type CrmField,
  emptyOf,
  type FieldKind,
  type FieldName,
  fieldsOf,
  type FieldType,
  mostLetters,
  namesOf,
} from '#common/crm/records/fields.ts'
import type { TypedFields } from '#common/crm/records/functions.ts'
import { CRM_RECORD_KINDS, type CrmRecordKind } from '#common/crm/records/records.ts'
import { day, email, id } from '#server/core/inputs.ts'
import type { Shape } from '#server/core/records/rules.ts'
import { amount, currency } from '#server/crm/records/shared/inputs.ts'

const toId = () => id
const option = ({ options = [] }: CrmField) =>
  z.string().refine(text => options.includes(text), 'This is none of the options.')
const word = z.string().max(200)

/** What a field of each type may hold. */
const schemas: Record<FieldType, (fields: readonly CrmField[]) => z.ZodType> = {
  text: ([field]) =>
    z
      .string()
      .trim()
      .min(field!.uses.includes('required') ? 1 : 0)
      .max(mostLetters(field!)),
  textarea: ([field]) => z.string().max(mostLetters(field!)),
  // Of a status each kind has its own.
  word: fields => z.enum(fields.flatMap(({ options = [], others = [] }) => [...options, ...others])),
  number: ([field]) => {
    const [least = -Infinity, most = Infinity] = field!.range ?? []
    return z.number().min(least).max(most)
  },
  money: () => amount,
  currency: () => currency,
  day: () => day,
  instant: () => z.iso.datetime(),
  flag: () => z.union([z.boolean(), z.iso.datetime()]),
  person: () => email,
  team: toId,
  customer: toId,
  pipeline: toId,
  stage: toId,
  queue: toId,
  lifecycle: toId,
  territory: toId,
  contacts: () =>
    z
      .array(
        z.object({
          kind: z.enum(CONTACT_KINDS),
          value: word,
          normalized_value: word,
          label: word.optional(),
          extension: word.optional(),
        }),
      )
      .max(50),
  email: () => email,
  phone: () => z.string().trim().min(1).max(50),
  website: () => z.url({ protocol: /^https?$/ }).max(2000),
  choice: ([field]) => option(field!),
  choices: ([field]) => z.array(option(field!)).max(500),
  price: () => z.object({ amount, currency, unit: z.enum(['RIAL', 'TOMAN', 'MAJOR']) }),
  place: () => z.object({ latitude: z.number().min(-90).max(90), longitude: z.number().min(-180).max(180) }),
  reference: ([field]) => {
    const type = field!.own!.schema.type as keyof typeof PROPERTY_REFERENCE_KINDS
    return z.object({ type: z.enum(PROPERTY_REFERENCE_KINDS[type]), id })
  },
  image: () => z.looseObject({ task_id: id, id }),
  formula: () => z.never(),
}

const known = new WeakMap<CrmField, z.ZodType>()

/** What such a field may hold, if it holds anything. To make a schema takes far longer than to use it, and files have many rows. */
export function schemaOf(field: CrmField) {
  const schema = known.get(field) ?? schemas[field.type]([field])
  known.set(field, schema)
  return schema
}

type Kinds = 'CrmRecord' | 'CrmCustomer'
type Held<K extends Kinds> = Exclude<FieldName<K extends 'CrmRecord' ? CrmRecordKind : 'CUSTOMER'>, keyof Stored>

/** A schema for each field that `fieldsOf` names, but for what the server keeps with every record. */
export function fieldShape<K extends Kinds>(entity: K) {
  const kinds: readonly FieldKind[] = entity === 'CrmRecord' ? CRM_RECORD_KINDS : ['CUSTOMER']
  const shape: Record<string, z.ZodType> = {}
  const all = kinds.flatMap(kind => fieldsOf(kind))
  for (const { name } of all) {
    const same = all.filter(each => each.name === name)
    const schema = schemas[same[0]!.type](same)
    // What only some kinds have is missing in all others.
    const isAlwaysThere = same.length === kinds.length && same.every(({ uses }) => uses.includes('required'))
    const canBeEmptied = same.every(field => field.begins === undefined && emptyOf(field) === null)
    shape[name] = isAlwaysThere ? schema : canBeEmptied ? schema.nullish() : schema.optional()
  }
  return shape as unknown as Shape<Pick<Records[K], Held<K> & keyof Records[K]>>
}

/** What people fill in of customers, or of records of these kinds. Each call names only some of it. */
export function typedShape<K extends FieldKind>(kinds: readonly K[]) {
  const typed: readonly string[] = namesOf('typed', kinds)
  const shape = Object.entries<z.ZodType>(
    fieldShape(kinds.some(kind => kind === 'CUSTOMER') ? 'CrmCustomer' : 'CrmRecord'),
  )
  return Object.fromEntries(
    shape.flatMap(([name, schema]) => (typed.includes(name) ? [[name, schema.optional()]] : [])),
  ) as unknown as Shape<Partial<TypedFields<K>>>
}
