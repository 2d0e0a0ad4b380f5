import { z } from 'zod'
import * as functions from '#common/crm/sales/territories/functions.ts'
import { on } from '#server/core/access.ts'
import { feature } from '#server/core/feature.ts'
import { id, revision } from '#server/core/inputs.ts'
import { definition, definitionKey } from '#server/crm/configuration/shared/definition.ts'
import { fieldShape } from '#server/crm/records/shared/fieldShape.ts'
import { assignCustomer } from '#server/crm/sales/territories/assignCustomer.ts'

const { lifecycle_id, territory_id, territory_owner_email, territory_team_id, territory_starts_on, territory_ends_on } =
  fieldShape('CrmCustomer')
const label = { labelFa: z.string().trim().max(200).optional() }

/** How far somebody is as a customer, and who answers for them. */
export default feature(functions, f => {
  const stages = definition(f, 'CrmLifecycleStage', {
    fields: { ...label, nextKeys: z.array(definitionKey).max(200) },
    async check({ labelFa, nextKeys = [] }, c, own) {
      // One that is archived may come back.
      const others = await c.asSystem.list('CrmLifecycleStage', { limit: 200 })
      const known = others.flatMap(({ id, key }) => (id === own?.id ? [] : key))
      return { labelFa, nextKeys: known.filter(key => nextKeys.includes(key)) }
    },
    hasFixedKey: true,
    versions: true,
    hasCurrent: true,
  })
  f.function('saveLifecycleStage', stages.saving, stages.save)
  const territories = definition(f, 'CrmTerritory', {
    fields: label,
    hasFixedKey: true,
    versions: true,
    hasCurrent: true,
  })
  f.function('saveTerritory', territories.saving, territories.save)
  f.function(
    'assignCustomer',
    {
      input: {
        lifecycle_id,
        territory_id,
        territory_owner_email,
        territory_team_id,
        territory_starts_on,
        territory_ends_on,
        customer_id: id,
        revision,
        reason: z.string().trim().min(1).max(4000),
      },
      access: on('CrmCustomer', 'customer_id', 'EDIT'),
      once: 'CUSTOMER_ASSIGNMENT',
    },
    assignCustomer,
  )
})
