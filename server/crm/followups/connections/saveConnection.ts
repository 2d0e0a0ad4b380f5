import type { EventConnectionInput } from '#common/crm/followups/functions.ts'
import { checkRuleQuota } from '#server/automations/shared/ruleQuota.ts'
import { stale, wrongInput } from '#server/core/errors.ts'
import type { Changing } from '#server/core/feature.ts'
import { readSecret, saveSecret } from '#server/core/outside/secrets.ts'
import type { Settings } from '#server/core/settings.ts'
import type { ConnectionSecret } from '#server/crm/followups/connections/deliver.ts'

/** Publishes a connection, or a new version of one, in the name of the caller. */
export async function saveConnection(
  { connection_id, version, url, signingKey, confirmedRunAsMe, confirmedExport, ...fields }: EventConnectionInput,
  c: Changing,
  settings: Settings,
) {
  if (!confirmedRunAsMe || !confirmedExport)
    throw wrongInput('Confirm first that it runs as you and sends CRM data out of the CRM.')
  if (url && (!URL.canParse(url) || new URL(url).protocol !== 'https:'))
    throw wrongInput('Enter an address with https.')
  if (signingKey && signingKey.length < 16) throw wrongInput('The signing key needs at least 16 characters.')
  const known = connection_id ? await readSecret(c.queries, settings, connection_id) : undefined
  const before = known ? (JSON.parse(known) as ConnectionSecret) : { url: '', signingKey: '' }
  const secret: ConnectionSecret = { url: url || before.url, signingKey: signingKey || before.signingKey }
  if (!secret.url || !secret.signingKey) throw wrongInput('Enter the address and the signing key.')
  const next = {
    ...fields,
    endpointHost: new URL(secret.url).host,
    run_as_email: c.caller.email,
    ...(fields.active && { silent_since: null }),
  }
  if (!connection_id) await checkRuleQuota(c)
  const saved = connection_id
    ? await c.asSystem.update('CrmEventConnection', connection_id, now => {
        if (version !== undefined && version !== now.version) throw stale()
        return { ...next, version: now.version + 1 }
      })
    : await c.asSystem.create('CrmEventConnection', { ...next, version: 1 })
  await saveSecret(c.queries, settings, saved.id, JSON.stringify(secret))
  return saved
}
