import { z } from 'zod'
import * as functions from '#common/crm/api/functions.ts'
import { CRM_RECORD_KINDS } from '#common/crm/records/records.ts'
import { feature } from '#server/core/feature.ts'
import { describeInput } from '#server/crm/api/describeInput.ts'
import { listExported } from '#server/crm/api/listExported.ts'
import { configuresCrm } from '#server/crm/configuration/shared/configuresCrm.ts'
import { exportsFromCrm } from '#server/crm/foundation/shared/access/movesData.ts'

const part = { after: z.string().max(2000).optional(), limit: z.int().min(1).max(500).optional() }

/** Whoever sends the same again under the same key gets the same answer. */
const ownKey = 'your own key of this request, 8 to 128 letters and digits, optional'

/** What programs can do in the CRM. Each function says itself whether they may call it (`programs`). */
export default feature(functions, f => {
  f.function('readCrmApi', { input: {}, access: configuresCrm }, (_, { caller }) => ({
    nativeRoutes: f.programPaths().map(route => ({
      ...route,
      path: route.path.slice(1).replace(':workspace_id', caller.workspace),
    })),
    operations: f.operations().flatMap(({ name, title, path, scope, changes, family, input }) =>
      scope.startsWith('crm:')
        ? {
            id: name,
            label: title,
            method: 'POST' as const,
            path: path.slice(1).replace(':workspace_id', caller.workspace),
            scope,
            requestBody: { ...(family && { operation_id: ownKey }), ...describeInput(input) },
            mode: changes ? ('WRITE' as const) : ('READ' as const),
            ...(family && { family }),
          }
        : [],
    ),
  }))
  f.function(
    'listCustomers',
    {
      input: part,
      access: exportsFromCrm,
      programs: { scope: 'crm:read', title: ['List customers', 'فهرست مشتریان', 'Müşterileri listele'] },
    },
    (asked, c) => listExported('CUSTOMERS', asked, c),
  )
  f.function(
    'listRecords',
    {
      input: { ...part, kind: z.enum(CRM_RECORD_KINDS) },
      access: exportsFromCrm,
      programs: { scope: 'crm:read', title: ['List records', 'فهرست پرونده‌ها', 'Kayıtları listele'] },
    },
    ({ kind, ...asked }, c) => listExported(kind, asked, c),
  )
})
