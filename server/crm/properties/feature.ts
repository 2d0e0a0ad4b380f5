import { z } from 'zod'
import type { InputOf } from '#common/core/functions.ts'
import { mayUseField } from '#common/crm/governance/fieldAccess.ts'
import * as functions from '#common/crm/properties/functions.ts'
import type { PropertyValueRow } from '#common/crm/properties/functions.ts'
import { kindOfTarget } from '#common/crm/properties/ownField.ts'
import { PROPERTY_REFERENCE_KINDS, PROPERTY_TYPE_KEYS } from '#common/crm/properties/propertyTypes.ts'
import { CATALOG_ROLES, PROPERTY_KINDS, PROPERTY_VISIBILITIES } from '#common/crm/properties/records.ts'
import { conditionMember } from '#server/automations/shared/conditionShape.ts'
import { may } from '#server/core/access.ts'
import { feature, type Reading } from '#server/core/feature.ts'
import { id, name, revision } from '#server/core/inputs.ts'
import { configuresCrm } from '#server/crm/configuration/shared/configuresCrm.ts'
import { definition } from '#server/crm/configuration/shared/definition.ts'
import { followStages } from '#server/crm/configuration/shared/followStages.ts'
import { offerToDrafts } from '#server/crm/governance/shared/offerToDrafts.ts'
import { checkProperty } from '#server/crm/properties/checkProperty.ts'
import { findFormerOptions, findUses } from '#server/crm/properties/findUses.ts'
import { followProfiles } from '#server/crm/properties/followProfiles.ts'
import { markAgain, markValues, writeMarks } from '#server/crm/properties/markValues.ts'
import { nameHeld } from '#server/crm/properties/nameHeld.ts'
import { previewFormula } from '#server/crm/properties/previewFormula.ts'
import { readHistory } from '#server/crm/properties/readHistory.ts'
import { openImageCheck } from '#server/crm/properties/shared/openImageCheck.ts'
import { MOST_PROPERTIES, readOwnValues } from '#server/crm/properties/shared/ownValues.ts'
import { findPropertyChoices } from '#server/crm/properties/shared/references.ts'
import { isArchived, mayFillIn, saveOwnValue } from '#server/crm/properties/shared/saveOwnValue.ts'
import { typedValue } from '#server/crm/properties/shared/typedValue.ts'
import { offerToStarters } from '#server/crm/starters/shared/offerToStarters.ts'
import { formulaShape } from '#server/fields/shared/formulaShape.ts'

const option = z.string().trim().min(1).max(200)
const number = z.number()
const policy = z.object({
  decimalPlaces: z.int().min(0).max(4),
  minimum: number.optional(),
  maximum: number.optional(),
})

/** The fields that a workspace thinks of itself, and what customers, records, products and entries hold in them. */
export default feature(functions, f => {
  const properties = definition(f, 'CrmProperty', {
    fields: {
      labelFa: z.string().trim().max(200).optional(),
      type: z.enum(PROPERTY_TYPE_KEYS),
      target: id,
      visibility: z.enum(PROPERTY_VISIBILITIES),
      required: z.boolean().optional(),
      options: z.array(option).max(500).optional(),
      catalogRole: z.enum(CATALOG_ROLES).nullish(),
      categoryParents: z.record(option, option).nullish(),
      commercialOutput: z.boolean().optional(),
      numberPolicy: policy.nullish(),
      defaultValue: typedValue.optional(),
      formula: formulaShape.nullish(),
      visibleWhen: conditionMember.nullish(),
    },
    check: checkProperty,
    // Formulas and conditions know it by its code.
    hasFixedKey: true,
    versions: true,
    hasCurrent: true,
    most: MOST_PROPERTIES,
    sample: { current: { type: 'text', target: 'CUSTOMER', visibility: 'SHARED' } },
  })
  const save: typeof properties.save = async (input, c, ...how) => {
    const [before] = input.id ? await c.list('CrmProperty', { query: { id: input.id } }) : []
    const saved = await properties.save(input, c, ...how)
    await markAgain({ property_id: saved.id, before: before?.current, now: saved.current }, c)
    return saved
  }
  f.function('configureProperty', properties.saving, save)
  followStages(f, 'CrmProperty', 'CrmPropertyVersion')
  f.job(markValues, writeMarks)
  offerToStarters('CrmProperty', save)
  offerToDrafts('PROPERTY', {
    input: properties.saving.input,
    save: (input, c) => save(input, c, {}, { keepsDraft: true }),
    // New ones show with all customers or records, and so does a new name.
    count: async ({ id, target }, c) => {
      const of = (id ? (await c.get('CrmProperty', id)).current?.target : target) ?? ''
      const kind = kindOfTarget(of)
      const isThere = kind === 'CrmProduct' ? { archived: false } : { archived_at: null }
      const query: object = { ...isThere, ...(kind === 'CrmEntry' && { object_id: of }) }
      const [all] = await c.group(kind, { query })
      return all?.count ?? 0
    },
    read: ({ id }, c) => c.list('CrmProperty', { query: { id: id ?? '' } }),
  })
  const objects = definition(f, 'CrmObject', { fields: { labelFa: z.string().trim().max(200).optional() } })
  f.function('configureObject', objects.saving, objects.save)

  f.record('CrmPropertyValue', {
    fields: {
      target_kind: z.enum(PROPERTY_KINDS),
      target_id: id,
      property_id: id,
      version: z.int(),
      value: z.unknown(),
      marks: z.array(z.string().max(500)).max(501),
      brought_by: id.nullish(),
    },
    parent: ({ target_kind, target_id }) => [target_kind, target_id],
    series: 'target_id',
    index: ['marks', 'property_id'],
    // Who sees one goes by its property, and by the record.
    read: 'SYSTEM',
    write: 'SYSTEM',
    history: ['value'],
    asWritten: ['value', 'marks'],
    opensNoFiles: true,
    sample: { target_kind: 'CrmCustomer', target_id: 'sample-CrmCustomer' },
  })
  f.record('CrmEntry', {
    fields: { object_id: id, name, archived_at: z.iso.datetime().nullish() },
    parent: { CrmObject: 'object_id' },
    read: 'VIEW',
    readFromOutside: 'MANAGE',
    write: 'VIEW',
    permissions: { read: 'crm.access', create: 'crm.access', change: 'crm.access', delete: 'crm.access' },
    search: ['name'],
    found: ({ name, object_id }) => ({ kind: 'crm_item', title: name, belongs_to: object_id }),
    history: ['name', 'archived_at'],
  })

  f.follow('CrmCustomer', followProfiles)
  const access = may('crm.access')
  const checkImage = openImageCheck(f.settings)
  const holding = { target_kind: z.enum(PROPERTY_KINDS), target_id: id.meta({ examples: ['sample-CrmCustomer'] }) }
  f.function('readProperties', { input: holding, access }, readRows)
  f.function('readOwnColumns', { input: { record_ids: z.array(id).max(200) }, access }, async ({ record_ids }, c) => {
    const records = await c.list('CrmRecord', { query: { id: record_ids }, limit: 200 })
    const own = await readOwnValues('CrmRecord', records, c)
    return Object.fromEntries([...own].map(([id, { values }]) => [id, values]))
  })
  f.function(
    'saveProperty',
    { input: { ...holding, property_id: id, revision, value: typedValue }, access, once: 'CRM_PROPERTY' },
    (input, c) => saveOwnValue(input, c, checkImage),
  )
  f.function(
    'readPropertyHistory',
    { input: { ...holding, property_id: id, after: z.string().max(1000).nullish() }, access },
    readHistory,
  )
  f.function('previewFormula', { input: { target: id, formula: formulaShape }, access: configuresCrm }, previewFormula)
  f.function(
    'propertyUses',
    { input: { property_id: id, removed: z.array(option).max(500) }, access: configuresCrm },
    findUses,
  )
  f.function('formerOptions', { input: { target: id }, access }, findFormerOptions)
  const kinds = Object.values(PROPERTY_REFERENCE_KINDS).flat()
  f.function(
    'propertyChoices',
    {
      input: {
        kind: z.enum(kinds),
        text: z.string().max(120).optional(),
        after: z.string().max(1000).nullish(),
      },
      access,
    },
    findPropertyChoices,
  )
})

async function readRows({ target_kind, target_id }: InputOf<typeof functions.readProperties>, c: Reading) {
  const holder = await c.get(target_kind, target_id)
  const [own, canWrite] = await Promise.all([
    readOwnValues(target_kind, [holder], c),
    mayFillIn({ target_kind, target_id }, c),
  ])
  const { fields, retired, values, stored } = own.get(target_id)!
  const isOpen = !isArchived(holder)
  const rows = [
    ...fields.map((field): PropertyValueRow => ({
      field,
      value: values[field.name],
      canWrite: canWrite && isOpen && field.type !== 'formula' && mayUseField(c.caller.permissions, field, 'write'),
    })),
    ...retired.map((field): PropertyValueRow => ({
      field,
      value: stored.get(field.own!.id)!.value,
      canWrite: false,
      isRetired: true,
    })),
  ]
  const nameOf = await nameHeld(rows, c)
  return rows.map(row => ({ ...row, ...nameOf(row), revision: stored.get(row.field.own!.id)?.record_revision }))
}
