import { z } from 'zod'
import type * as functions from '#common/automations/connections/functions.ts'
import { connectedServices, serviceKeys } from '#common/automations/connections/services.ts'
import { offerServices } from '#server/automations/connections/offerServices.ts'
import { openConnection } from '#server/automations/connections/openConnection.ts'
import { services } from '#server/automations/connections/services.ts'
import { serviceUnclear } from '#server/automations/errors.ts'
import { tryKey } from '#server/connections/shared/connections.ts'
import { may } from '#server/core/access.ts'
import { Refusal, wrongInput } from '#server/core/errors.ts'
import type { Registry } from '#server/core/feature.ts'
import { publicFetch } from '#server/core/outside/publicFetch.ts'
import { readSecret, saveSecret } from '#server/core/outside/secrets.ts'
import { fixedId } from '#server/core/records/fixedId.ts'

const service = z.enum(serviceKeys)
const manager = may('automations.manage')

/** Where a workspace reaches the services in which its rules write. `ask` is another one in tests. */
export function serveConnections(f: Registry<typeof functions>, ask = publicFetch) {
  const { settings } = f
  const fields = {
    service,
    address: z.string().trim().max(300),
    account: z.string().trim().max(300),
  }
  f.record('AutomationConnection', {
    fields,
    parent: 'Workspace',
    read: 'VIEW',
    write: 'SYSTEM',
    permissions: { read: 'automations.manage' },
    asWritten: ['account'], // the token is good for no other
    skipsTrash: true,
  })
  offerServices(settings, ask)

  f.function(
    'connectAutomationService',
    { input: { ...fields, token: z.string().trim().max(2_000).optional() }, access: manager },
    async ({ token: entered, ...connection }, c) => {
      const { service, address } = connection
      const { workspace } = c.caller
      if (!URL.canParse(address) || new URL(address).protocol !== 'https:')
        throw wrongInput('Enter an address with https.')
      const id = fixedId(workspace, `connection with ${service}`)
      const [before] = await c.asSystem.list('AutomationConnection', { query: { id } })
      // A token that was entered for one place is never sent to another.
      const isSame = before?.address === address && before.account === connection.account
      const token = entered || (isSame && (await readSecret(c.queries, settings, id)))
      if (!token) throw wrongInput('Enter the token.')
      const check = () => services[service].check(openConnection(ask, { ...connection, token }))
      await tryKey(c, `${service} of ${workspace}`, check).catch(error => {
        throw error instanceof Refusal ? error : serviceUnclear(connectedServices[service].name)
      })
      return c.change(async c => {
        const [known] = await c.asSystem.list('AutomationConnection', { query: { id } })
        await saveSecret(c.queries, settings, id, token)
        return known
          ? c.asSystem.update('AutomationConnection', id, connection)
          : c.asSystem.create('AutomationConnection', { ...connection, id })
      })
    },
  )
  f.function('disconnectAutomationService', { input: { service }, access: manager }, async ({ service }, c) => {
    const [known] = await c.asSystem.list('AutomationConnection', { query: { service } })
    if (known) {
      await c.asSystem.remove('AutomationConnection', known.id)
      await saveSecret(c.queries, settings, known.id, '')
    }
    return { done: true as const }
  })
}
