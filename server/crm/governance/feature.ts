import { z } from 'zod'
import { canBeHidden, FIELD_ACTIONS, fieldPermission, limitedFields } from '#common/crm/governance/fieldAccess.ts'
import * as functions from '#common/crm/governance/functions.ts'
import { DRAFTED_FAMILIES, type GrowthDraftEntry, MOST_DRAFT_ENTRIES } from '#common/crm/governance/records.ts'
import { may } from '#server/core/access.ts'
import { notFound, wrongInput } from '#server/core/errors.ts'
import { feature } from '#server/core/feature.ts'
import { id, revision } from '#server/core/inputs.ts'
import { fewOfEach } from '#server/core/jobs/fewAtOnce.ts'
import { configuresCrm } from '#server/crm/configuration/shared/configuresCrm.ts'
import { followStages } from '#server/crm/configuration/shared/followStages.ts'
import { publishGrowthDraft, saveGrowthDraft, simulate } from '#server/crm/governance/growthDrafts.ts'
import { listOwnFields } from '#server/crm/properties/shared/ownValues.ts'
import { checkMayChange, takeRoles } from '#server/roles/shared/takeRoles.ts'

const access = z.object({ read: z.boolean(), write: z.boolean(), export: z.boolean() })

/** It does the work of all that it tries out: nobody keeps others waiting with many at once. */
const inLine = fewOfEach(3, 1)

const name = z.string().trim().min(1).max(120)
const entry = z.object({ key: z.string().min(1).max(60), family: z.enum(DRAFTED_FAMILIES), input: z.looseObject({}) })
const entries = z
  .array(entry)
  .min(1)
  .max(MOST_DRAFT_ENTRIES)
  .refine(all => new Set(all.map(({ key }) => key)).size === all.length, 'Two of these have the same key.')

/** Who may do what with the fields of the CRM, and changes to its configuration that are looked at before they count. */
export default feature(functions, f => {
  f.record('CrmGrowthDraft', {
    fields: { name, entries: entries as unknown as z.ZodType<GrowthDraftEntry[]>, published: z.array(z.string()) },
    parent: 'Workspace',
    read: 'MANAGE',
    write: 'SYSTEM',
    permissions: { read: 'crm.access' },
    sample: {
      entries: [{ key: 'area', family: 'PROPERTY', input: { name: 'Area', type: 'text', target: 'CUSTOMER' } }],
    },
  })
  followStages(f, 'CrmGrowthDraft')
  f.function(
    'saveGrowthDraft',
    {
      input: { name, entries: entries as unknown as z.ZodType<GrowthDraftEntry[]> },
      access: configuresCrm,
      once: 'GROWTH_DRAFT',
    },
    saveGrowthDraft,
  )
  f.function('simulateGrowthDraft', { input: { draft_id: id }, access: configuresCrm }, (input, c) =>
    inLine(c.caller.account, () => simulate(input, c)),
  )
  f.function(
    'publishGrowthDraft',
    {
      input: { draft_id: id, revision: id, selected: z.array(id).min(1).max(MOST_DRAFT_ENTRIES) },
      access: configuresCrm,
      once: 'GROWTH_PUBLISH',
    },
    publishGrowthDraft,
  )
  f.function(
    'saveFieldPolicy',
    {
      input: { role_id: id, revision, fields: z.record(id, access) },
      access: [may('crm.access'), may('roles.manage')],
      once: 'FIELD_POLICY',
    },
    async ({ role_id, revision, fields }, c) => {
      const role = (await takeRoles(c)).find(each => each.id === role_id)
      if (!role) throw notFound()
      checkMayChange(c, role)
      const known = new Set(limitedFields(await listOwnFields(c)).map(({ name }) => name))
      const permissions = { ...role.field_permissions }
      for (const [name, { read, ...others }] of Object.entries(fields)) {
        if (!known.has(name)) throw wrongInput(`There is no field of this name: ${name}`)
        if (!read && !canBeHidden(name)) throw wrongInput(`Everybody sees this field: ${name}`)
        // What somebody does not see, they neither change nor export.
        const allowed = { read, write: read && others.write, export: read && others.export }
        for (const action of FIELD_ACTIONS) {
          if (allowed[action]) delete permissions[fieldPermission(name, action)]
          else permissions[fieldPermission(name, action)] = false
        }
      }
      return c.asSystem.update('Role', role_id, { field_permissions: permissions }, revision)
    },
  )
})
