import { z } from 'zod'
import * as functions from '#common/crm/connectors/functions.ts'
import { may } from '#server/core/access.ts'
import { feature } from '#server/core/feature.ts'
import { id } from '#server/core/inputs.ts'
import { configuresCrm } from '#server/crm/configuration/shared/configuresCrm.ts'
import { listConnectors } from '#server/crm/connectors/listConnectors.ts'

/** What goes out of the CRM to others, and how that stands. */
export default feature(functions, f => {
  f.function('listConnectors', { input: {}, access: may('crm.access') }, listConnectors)
  f.function(
    'switchInvoicing',
    { input: { connection_id: id, revision: id, enabled: z.boolean() }, access: configuresCrm, once: 'ACCOUNTING' },
    ({ connection_id, revision, enabled }, c) =>
      c.asSystem.update('CrmAccountingConnection', connection_id, { makesInvoices: enabled }, revision),
  )
})
