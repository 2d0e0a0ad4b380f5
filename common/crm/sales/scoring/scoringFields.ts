import { conditionFieldEntry } from '#common/automations/catalogue/conditionFields.ts'
import type { RuleFact } from '#common/automations/catalogue/featureRules.ts'
import { factOfField, factPrefix } from '#common/crm/automations/fieldFacts.ts'
import type { CrmField, FieldType } from '#common/crm/records/fields.ts'

/** Of what scoring rules ask, beside the properties that a workspace has defined. Conditions call it so everywhere. */
export const SCORING_FIELDS = [
  'lead.status',
  'lead.source',
  'lead.qualification',
  'customer.kind',
  'customer.lifecycle_id',
  'customer.territory_id',
]

/** They hold several values, or something else that nobody types. What follows from deals differs by who asks. */
const unasked: readonly FieldType[] = ['reference', 'image', 'price', 'place', 'choices', 'formula']

type Way = Omit<RuleFact, 'read'>

/** How a rule asks for one of `SCORING_FIELDS`. */
export function wayOfScoring(name: string): Way {
  const { operatorsWithoutTask: _, ...fact } = conditionFieldEntry(name)!
  return { ...fact, operators: name === 'lead.qualification' ? ['is_not_empty', 'is_empty'] : ['is', 'is_not_empty'] }
}

/** How it asks for a property, if it can. */
export function wayOfProperty(field: CrmField): Way | undefined {
  if (unasked.includes(field.type)) return undefined
  const operators = field.type === 'number' ? ['is', 'is_not_empty', 'at_least', 'at_most'] : ['is', 'is_not_empty']
  return { ...factOfField(field), operators }
}

/** What conditions call a property of leads or of customers. */
export const propertyFact = ({ name, own }: CrmField) =>
  (own!.schema.target === 'CUSTOMER' ? factPrefix('CUSTOMER') : 'record.') + name
