import { MOST_SMS_PANELS } from '#common/usage/smsPanels.ts'
import type { WorkspaceSms, WorkspaceSmsChange } from '#common/usage/workspaceSms.ts'
import { waitForTurn } from '#server/core/database/waitForTurn.ts'
import { notFound, stale, wrongInput } from '#server/core/errors.ts'
import type { Changing, Reading } from '#server/core/feature.ts'
import { hasSms } from '#server/core/outside/sms.ts'
import type { Settings } from '#server/core/settings.ts'
import { connectSmsPanel } from '#server/usage/shared/connectSmsPanel.ts'

export async function readWorkspaceSms(c: Pick<Reading, 'asSystem'>, settings: Settings): Promise<WorkspaceSms> {
  const panels = await c.asSystem.list('SmsPanel', { sort: '-created_date', limit: MOST_SMS_PANELS })
  return {
    panels: panels.map(({ id, name, provider, accountName, senderLines, noticeLine, last_error, record_revision }) => ({
      id,
      name,
      provider,
      accountName,
      senderLines,
      noticeLine,
      last_error,
      record_revision,
    })),
    hasPlatform: hasSms(settings),
  }
}

export async function saveWorkspaceSms(typed: WorkspaceSmsChange, c: Reading, settings: Settings) {
  const { provider, credentials } = typed
  if (provider && credentials) await connectSmsPanel({ provider, credentials }, c, settings)
  else await c.change(inner => chooseLine(typed, inner))
  return readWorkspaceSms(c, settings)
}

/** One account at most sends the notices. */
async function chooseLine({ panel_id, revision, senderLine = '' }: WorkspaceSmsChange, c: Changing) {
  await waitForTurn(c.queries, `SmsPanel of ${c.caller.workspace}`)
  const panels = await c.asSystem.list('SmsPanel', { limit: MOST_SMS_PANELS })
  if (panel_id) {
    const panel = panels.find(({ id }) => id === panel_id)
    if (!panel) throw notFound()
    if (panel.record_revision !== revision) throw stale()
    if (!panel.senderLines.includes(senderLine)) throw wrongInput('Choose one of the sender lines of your account.')
  }
  for (const { id, noticeLine } of panels) {
    const next = id === panel_id ? senderLine : null
    if (noticeLine !== next) await c.asSystem.update('SmsPanel', id, { noticeLine: next })
  }
}
