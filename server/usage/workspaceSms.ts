import type { WorkspaceSms, WorkspaceSmsChange } from '#common/usage/workspaceSms.ts'
import { tryKey } from '#server/connections/shared/connections.ts'
import { stale, wrongInput } from '#server/core/errors.ts'
import type { Reading } from '#server/core/feature.ts'
import { sealSecret } from '#server/core/outside/secrets.ts'
import { hasSms } from '#server/core/outside/sms.ts'
import { readSenderLines, SMS_PROVIDERS, type SmsProviderId } from '#server/core/outside/smsProviders.ts'
import { connectSmsPanel, readSmsPanel, switchSmsPanel } from '#server/core/outside/workspaceSms.ts'
import type { Settings } from '#server/core/settings.ts'

export async function readWorkspaceSms(
  c: Pick<Reading, 'caller' | 'queries'>,
  settings: Settings,
): Promise<WorkspaceSms> {
  const panel = await readSmsPanel(c.queries, c.caller.workspace)
  return {
    provider: panel?.provider ?? 'FARAPAYAMAK',
    enabled: panel?.is_enabled ?? false,
    senderLine: panel?.sender_line ?? '',
    revision: panel?.revision ?? 0,
    providers: hasSms(settings) ? Object.entries(SMS_PROVIDERS).map(([id, provider]) => ({ id, ...provider })) : [],
    verifiedAt: panel?.verified ?? null,
    senderLines: panel?.sender_lines ?? [],
  }
}

export async function saveWorkspaceSms(
  input: WorkspaceSmsChange & { provider: SmsProviderId },
  c: Reading,
  settings: Settings,
) {
  const { credentials, provider, enabled, senderLine, revision } = input
  const { workspace } = c.caller
  if (!credentials) {
    const panel = await readSmsPanel(c.queries, workspace)
    if (enabled && !panel?.sender_lines.includes(senderLine))
      throw wrongInput('Choose one of the sender lines of your account.')
    const change = { sender_line: senderLine, is_enabled: enabled, revision }
    if (!(await c.change(({ queries }) => switchSmsPanel(queries, workspace, change)))) throw stale()
    return readWorkspaceSms(c, settings)
  }
  const sender_lines = await tryKey(c, `text messages of ${workspace}`, async () => {
    const lines = await readSenderLines(settings, provider, credentials)
    if (!lines) throw wrongInput('The provider does not know this account. Please check what you have entered.')
    return lines
  })
  const panel = {
    provider,
    credentials: await sealSecret(settings, JSON.stringify(credentials)),
    sender_lines,
    sender_line: sender_lines.includes(senderLine) ? senderLine : '',
    revision,
  }
  if (!(await c.change(({ queries }) => connectSmsPanel(queries, workspace, panel)))) throw stale()
  return readWorkspaceSms(c, settings)
}
