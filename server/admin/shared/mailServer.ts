import type { Reading } from '#server/core/feature.ts'
import type { MailServer } from '#server/core/outside/mail.ts'
import { readSecret } from '#server/core/outside/secrets.ts'
import type { Settings } from '#server/core/settings.ts'

/** The workspace's own mail server, if it has one that lets us in. A test asks that again. */
export async function findMailServer(
  c: Pick<Reading, 'queries' | 'systemIn'>,
  settings: Settings,
  workspace: string,
  { isTest = false } = {},
): Promise<MailServer | undefined> {
  const [config] = await c.systemIn(workspace).list('WorkspaceEmailConfig', { limit: 1 })
  if (config?.status !== 'connected' || (config.refused_at && !isTest)) return
  const { smtp_host: host, smtp_port, smtp_user: user, sender_name: name, sender_address: address } = config
  const password = (await readSecret(c.queries, settings, config.id)) ?? ''
  return { host, port: Number(smtp_port), user, password, from: { name, address } }
}
