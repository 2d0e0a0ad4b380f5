import type { MachineAction, MachineAnswer } from '#common/roles/machineKeys.ts'
import { DIRECTORY_SCOPE, isReadAction } from '#common/roles/machineKeys.ts'
import type { Rule } from '#server/core/access.ts'
import { verified } from '#server/core/accounts/verified.ts'
import {
  readWorkspaceSignOn,
  removeWorkspaceSignOn,
  saveWorkspaceSignOn,
} from '#server/core/accounts/workspaceSignOn.ts'
import { forbidden, wrongInput } from '#server/core/errors.ts'
import type { Changing } from '#server/core/feature.ts'
import { sealSecret } from '#server/core/outside/secrets.ts'
import { listMachineKeys, makeMachineKey, revokeMachineKeys } from '#server/core/reach/machineKeys.ts'
import type { Settings } from '#server/core/settings.ts'

const pageSize = 50

/** The owner alone. What opens a way in that stays open waits for a code. */
export const ownsMachines: Rule<MachineAction> = {
  needs: 'workspace',
  check(input, c) {
    if (!c.caller.isOwner) throw forbidden()
    const closes = ['revoke', 'revoke_scim_token', 'remove_identity_provider'].includes(input.action)
    return isReadAction(input) || closes || verified.check(input, c)
  },
}

export const manageWorkspaceApiKeys =
  (settings: Settings) =>
  async (input: MachineAction, c: Changing): Promise<MachineAnswer> => {
    const { queries, caller } = c
    const home = caller.workspace
    if (input.workspace_id !== home) throw forbidden()

    async function list() {
      const keys = await listMachineKeys(queries, home, 'api', input.after, pageSize + 1)
      const page = keys.slice(0, pageSize)
      return { keys: page, nextCursor: keys.length > pageSize ? page.at(-1)!.id : '' }
    }

    switch (input.action) {
      case 'list':
        return list()
      case 'overview': {
        const [scim = null] = await listMachineKeys(queries, home, 'scim')
        const provider = await readWorkspaceSignOn(queries, home)
        const { issuer, client_id } = provider ?? {}
        return { ...(await list()), scim, provider: issuer && client_id ? { issuer, client_id } : null }
      }
      case 'create': {
        const { name, scopes = [], expiresAt } = input
        if (!name || !scopes.length) throw wrongInput('A key needs a name and something that it opens.')
        const until = expiresAt ? new Date(expiresAt) : null
        if (until && until.getTime() <= Date.now()) throw wrongInput('This key would have ended already.')
        return {
          token: await makeMachineKey(queries, { home, purpose: 'api', name, scopes, author: caller.email, until }),
        }
      }
      case 'revoke':
        if (!input.key_id) throw wrongInput('Which key?')
        await revokeMachineKeys(queries, home, 'api', input.key_id)
        return {}
      case 'create_scim_token': {
        await revokeMachineKeys(queries, home, 'scim')
        const key = {
          home,
          purpose: 'scim',
          name: 'SCIM',
          scopes: [DIRECTORY_SCOPE],
          author: caller.email,
          until: null,
        } as const
        return { token: await makeMachineKey(queries, key) }
      }
      case 'revoke_scim_token':
        await revokeMachineKeys(queries, home, 'scim')
        return {}
      case 'save_identity_provider': {
        const { issuer, client_id, client_secret } = input
        const known = await readWorkspaceSignOn(queries, home)
        // A secret that was entered for one place is never sent to another.
        const kept = known?.issuer === issuer && known?.client_id === client_id ? known?.client_secret : undefined
        const secret = client_secret ? await sealSecret(settings, client_secret) : kept
        if (!issuer || !client_id || !secret) throw wrongInput('Enter the issuer, the client ID and the client secret.')
        await saveWorkspaceSignOn(queries, home, { issuer, client_id, client_secret: secret })
        return { provider: { issuer, client_id } }
      }
      case 'remove_identity_provider':
        await removeWorkspaceSignOn(queries, home)
        return { provider: null }
    }
  }
