import type { Reading } from '#server/core/feature.ts'
import { findNoticePanel } from '#server/core/outside/workspaceSms.ts'
import { findWorkspaces } from '#server/core/reach/people.ts'

/** One of the caller's workspaces that tells them of their work by text message, also where the platform sends none. */
export async function findTextsOfWork({ queries, caller }: Pick<Reading, 'caller' | 'queries'>) {
  for (const workspace of await findWorkspaces(queries, caller.account))
    if (await findNoticePanel(queries, workspace)) return workspace
}
