import { connected, keepKey, tryKey } from '#server/connections/shared/connections.ts'
import { waitForTurn } from '#server/core/database/waitForTurn.ts'
import { notFound } from '#server/core/errors.ts'
import type { Changing, Reading } from '#server/core/feature.ts'
import type { Settings } from '#server/core/settings.ts'
import { connectionExists } from '#server/crm/accounting/errors.ts'
import { openOdoo } from '#server/crm/accounting/odoo/openOdoo.ts'
import { keepBooks } from '#server/crm/accounting/odoo/readBooks.ts'
import { findCompany, sayOfOdoo, withOdoo } from '#server/crm/accounting/odoo/withOdoo.ts'
import { resourceId } from '#server/crm/accounting/resourceId.ts'

interface Entered {
  /** Of one that is there already. */
  connection_id?: string
  profileId?: string
  name?: string
  login: string
  apiKey: string
  enabled: boolean
}

/** Signs in at Odoo and reads the company, which changes nothing there, before anything is kept. */
export async function connectOdoo(
  { connection_id, profileId, name, login, apiKey, enabled }: Entered,
  c: Reading,
  settings: Settings,
) {
  const { workspace } = c.caller
  const known = connection_id ? await c.get('CrmAccountingConnection', connection_id) : undefined
  const company = findCompany(settings, known?.profileId ?? profileId, workspace)
  if (!company) throw notFound()
  const key = { login: login.trim(), apiKey }
  await tryKey(c, `ODOO ${company.id} ${key.login}`, () => openOdoo(company, key).check().catch(sayOfOdoo))
  return c.change(async inner => {
    await waitForTurn(inner.queries, `accounting of ${workspace}`)
    const [twin] = await inner.asSystem.list('CrmAccountingConnection', { query: { profileId: company.id } })
    if (twin && twin.id !== connection_id) throw connectionExists(twin.name)
    const saved = known
      ? await inner.asSystem.update('CrmAccountingConnection', known.id, ({ sourceGeneration }) => ({
          ...connected(),
          mode: 'ODOO18' as const,
          makesInvoices: enabled,
          sourceGeneration: sourceGeneration + 1,
        }))
      : await inner.asSystem.create('CrmAccountingConnection', {
          ...connected(),
          name: name?.trim() || company.name,
          mode: 'ODOO18',
          providerInstance: new URL(company.address).host,
          legalEntityNamespace: company.name,
          disconnected: false,
          sourceGeneration: 1,
          access: [],
          profileId: company.id,
          makesInvoices: enabled,
        })
    await keepKey(inner, settings, saved.id, key)
    return saved
  })
}

/** Customers of Odoo by their name, for whoever binds one of ours. */
export const findOdooAccounts = async (
  { connection_id, q }: { connection_id: string; q: string },
  c: Changing | Reading,
  settings: Settings,
) =>
  withOdoo(c, settings, { id: connection_id, workspace: c.caller.workspace }, async odoo =>
    (await odoo.findAccounts(q)).map(({ externalId, facts }) => ({ externalId, label: facts.label ?? externalId })),
  )

/** Makes one of these known here, so that it can be looked at and bound. */
export async function takeOdooAccount(
  { connection_id, externalId }: { connection_id: string; externalId: string },
  c: Changing | Reading,
  settings: Settings,
) {
  await withOdoo(c, settings, { id: connection_id, workspace: c.caller.workspace }, async (odoo, connection) => {
    const account = await odoo.readAccount(externalId)
    if (!account) throw notFound()
    await c.change(inner => keepBooks(connection, [account], inner))
  })
  return { resource_id: resourceId(connection_id, 'CUSTOMER_ACCOUNT', externalId) }
}
