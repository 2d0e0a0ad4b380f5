import { findMailServer } from '#server/admin/shared/mailServer.ts'
import type { Reading } from '#server/core/feature.ts'
import type { MailServer } from '#server/core/outside/mail.ts'
import { findWorkspaces } from '#server/core/reach/people.ts'
import type { Settings } from '#server/core/settings.ts'

/** The mail server by which one of the caller's workspaces tells them of their work, also where the platform has none. */
export async function findServerOfWork(
  c: Pick<Reading, 'caller' | 'queries' | 'systemIn'>,
  settings: Settings,
): Promise<MailServer | undefined> {
  for (const workspace of await findWorkspaces(c.queries, c.caller.account)) {
    const server = await findMailServer(c, settings, workspace)
    if (server) return server
  }
}
