import { flattenConditions } from '#common/automations/model/conditionGroups.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { SavedDefinition } from '#common/crm/configuration/definitions.ts'
import { toField } from '#common/crm/properties/ownField.ts'
import { isReadAs, PROPERTY_TYPES } from '#common/crm/properties/propertyTypes.ts'
import { PROPERTY_TARGETS, type PropertySchema } from '#common/crm/properties/records.ts'
import { findCircle, inputsOf } from '#common/fields/formula.ts'
import { wrongInput } from '#server/core/errors.ts'
import type { Changing } from '#server/core/feature.ts'
import {
  categoryCircle,
  formulaCircle,
  formulaInput,
  optionsMissing,
  propertyFilled,
  propertyFixed,
  tooManyConditions,
  tooManyProperties,
  wrongRange,
} from '#server/crm/properties/errors.ts'
import { checkValue } from '#server/crm/properties/shared/checkValue.ts'
import { MOST_PROPERTIES } from '#server/crm/properties/shared/ownValues.ts'

/** So many can be defined for customers, for products and so on. */
const MOST_OF_TARGET = 200
const MOST_CONDITIONS = 200

/** Refuses a property that would say nothing, or go in circles, and leaves out what its type does not know. */
export async function checkProperty(
  { name, ...typed }: SavedDefinition<'CrmProperty'>,
  c: Changing,
  own?: RecordOf<'CrmProperty'>,
): Promise<PropertySchema> {
  const { type, target, visibility = 'SHARED' } = typed
  if (!type || !target) throw wrongInput('A property needs a type, and something that has it.')
  const others = (await c.asSystem.list('CrmProperty', { limit: MOST_PROPERTIES })).filter(({ id }) => id !== own?.id)
  if (!own && others.filter(({ current }) => current?.target === target).length >= MOST_OF_TARGET)
    throw tooManyProperties(MOST_OF_TARGET)
  if (!PROPERTY_TARGETS.some(each => each === target)) await c.asSystem.get('CrmObject', target)

  if (flattenConditions(typed.visibleWhen).length > MOST_CONDITIONS) throw tooManyConditions(MOST_CONDITIONS)

  const isProduct = target === 'PRODUCT'
  const role = isProduct ? (typed.catalogRole ?? 'ATTRIBUTE') : null
  const before = own?.current
  if (before && (before.target !== target || (before.catalogRole ?? null) !== role)) throw propertyFixed()
  if ((role === 'IMAGE' && type !== 'files') || (role === 'CATEGORY' && type !== 'dropdown'))
    throw wrongInput('Images are of the type files, and categories of the type dropdown.')

  if (before && !isReadAs(before.type, type)) {
    const values = await c.asSystem.list('CrmPropertyValue', { query: { property_id: own.id }, limit: 1 })
    if (values.length) throw propertyFilled()
  }

  const { hasOptions, hasDefault } = PROPERTY_TYPES[type]
  const options = hasOptions ? [...new Set(typed.options)] : []
  if (hasOptions && !options.length) throw optionsMissing()
  const schema: PropertySchema = {
    labelFa: typed.labelFa ?? '',
    type,
    target,
    visibility,
    required: !!typed.required && type !== 'formula',
    options,
    catalogRole: role,
    categoryParents: role === 'CATEGORY' ? checkParents(options, typed.categoryParents) : null,
    commercialOutput: !!typed.commercialOutput && target === 'RECORD' && visibility === 'SHARED',
    numberPolicy: type === 'number' ? checkPolicy(typed.numberPolicy) : null,
    defaultValue: hasDefault && role !== 'IMAGE' ? (typed.defaultValue ?? null) : null,
    formula: type === 'formula' ? (typed.formula ?? { literal: '0' }) : null,
    visibleWhen: typed.visibleWhen && flattenConditions(typed.visibleWhen).length ? typed.visibleWhen : null,
  }
  const field = toField({ id: '', key: '', name, version: 0, current: schema })
  if (schema.defaultValue !== null) checkValue(field, schema.defaultValue)

  if (schema.formula) {
    const known = new Map(others.flatMap(({ key, current }) => (current?.target === target ? [[key, current]] : [])))
    const missing = inputsOf(schema.formula).find(
      key => key !== own?.key && !(known.has(key) && PROPERTY_TYPES[known.get(key)!.type].isNumber),
    )
    if (missing) throw formulaInput(missing)
    const key = own?.key ?? ''
    const circle = findCircle(key, each => (each === key ? schema.formula : known.get(each)?.formula) ?? undefined)
    const nameOf = (each: string) => (each === key ? name : (others.find(other => other.key === each)?.name ?? each))
    if (circle) throw formulaCircle(circle.map(nameOf).join(' → '))
  }
  return schema
}

/** Categories that have got another name keep their children as far as these still name one that is there. */
function checkParents(options: readonly string[], parents: PropertySchema['categoryParents']) {
  const known = Object.fromEntries(
    Object.entries(parents ?? {}).filter(each => each.every(option => options.includes(option))),
  )
  for (const option of options) {
    const way = new Set<string>()
    for (let at: string | undefined = option; at !== undefined; at = Object.hasOwn(known, at) ? known[at] : undefined) {
      if (way.has(at)) throw categoryCircle(option)
      way.add(at)
    }
  }
  return known
}

function checkPolicy(policy: PropertySchema['numberPolicy']) {
  if (!policy) return null
  const { minimum = -Infinity, maximum = Infinity } = policy
  if (minimum > maximum) throw wrongRange()
  return policy
}
