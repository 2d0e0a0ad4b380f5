import type { RecordOf } from '#common/core/records.ts'
import { ConnectionError, type ConnectionRules, withConnection } from '#server/connections/shared/connections.ts'
import type { Changing } from '#server/core/feature.ts'
import { ServiceError } from '#server/core/outside/askService.ts'
import type { Settings } from '#server/core/settings.ts'
import { textIn } from '#server/crm/accounting/copy.ts'
import { odooNotConnected } from '#server/crm/accounting/errors.ts'
import { type Odoo, type OdooKey, openOdoo } from '#server/crm/accounting/odoo/openOdoo.ts'
import { listCrmManagers } from '#server/crm/foundation/shared/access/crmPeople.ts'
import { inEachLanguage } from '#server/notifications/shared/notify.ts'

export interface Stores {
  change: <Result>(work: (c: Changing) => Result | Promise<Result>) => Promise<Result>
}
export interface Place {
  id: string
  workspace: string
}

/** What our connections say of a service that has not taken something. Of all else that has no answer, nobody knows. */
export function sayOfOdoo(error: unknown): never {
  if (error instanceof ServiceError && error.outcome === 'REFUSED') throw new ConnectionError('REFUSED', error)
  if (error instanceof ServiceError && error.outcome === 'UNREACHED') throw new ConnectionError('UNAVAILABLE', error)
  throw error
}

export const findCompany = (settings: Settings, id: string | null | undefined, workspace: string) =>
  settings.ODOO.find(each => each.id === id && (each.workspaces?.includes(workspace) ?? true))

/** Asks Odoo with a connection. If that does not let us in any more, whoever configures the CRM hears of it once. */
export async function withOdoo<Result>(
  { change }: Stores,
  settings: Settings,
  { id, workspace }: Place,
  work: (odoo: Odoo, connection: RecordOf<'CrmAccountingConnection'>) => Promise<Result>,
): Promise<Result> {
  const rules: ConnectionRules<'CrmAccountingConnection'> = {
    kind: 'CrmAccountingConnection',
    closed: async ({ name }, _, c) => ({
      to: (await listCrmManagers(c.queries, workspace)).map(each => each.id),
      type: 'ACCOUNTING_CLOSED',
      title: inEachLanguage(language => textIn(language)('“{0}” does not let us in any more', name)),
      message: inEachLanguage(language =>
        textIn(language)('No invoices are made or read there until somebody enters what opens it.'),
      ),
      url: '/CRM?section=accounting&tab=connections',
    }),
  }
  let answer: { result: Result } | undefined
  await withConnection<'CrmAccountingConnection', OdooKey, void>(
    { change },
    settings,
    rules,
    { id, workspace },
    async (connection, key) => {
      const company = findCompany(settings, connection.profileId, workspace)
      if (!company) throw odooNotConnected()
      answer = { result: await work(openOdoo(company, key as OdooKey), connection).catch(sayOfOdoo) }
    },
  )
  if (!answer) throw new ConnectionError('GONE')
  return answer.result
}
