import { smsSegments } from '#common/core/text/smsSegments.ts'
import type { SmsUsage } from '#common/usage/functions.ts'
import type { Queries } from '#server/core/database/database.ts'
import { waitForTurn } from '#server/core/database/waitForTurn.ts'
import type { Working } from '#server/core/jobs/jobs.ts'
import { openSms, type TextMessage } from '#server/core/outside/sms.ts'
import type { SmsProviderId } from '#server/core/outside/smsProviders.ts'
import type { Settings } from '#server/core/settings.ts'

/** An account at a provider that belongs to a workspace. */
export interface SmsPanel {
  provider: SmsProviderId
  /** Sealed: see secrets.ts. */
  credentials: string
  sender_lines: string[]
  sender_line: string
  /** Otherwise the workspace sends through this server's own account. */
  is_enabled: boolean
  verified: string
  revision: number
}

export async function readSmsPanel({ query }: Queries, workspace: string) {
  const columns = 'provider, credentials, sender_lines, sender_line, is_enabled, verified, revision'
  return (await query<SmsPanel>(`select ${columns} from sms_panel where home = $1`, [workspace]))[0]
}

/** Keeps credentials that a provider has just taken. False if somebody has changed the panel since this revision. */
export async function connectSmsPanel(
  { query }: Queries,
  workspace: string,
  panel: Pick<SmsPanel, 'provider' | 'credentials' | 'sender_lines' | 'sender_line' | 'revision'>,
) {
  const { provider, credentials, sender_lines, sender_line, revision } = panel
  const values = [workspace, provider, credentials, sender_lines, sender_line]
  const rows = revision
    ? await query(
        `update sms_panel set provider = $2, credentials = $3, sender_lines = $4, sender_line = $5, is_enabled = false,
          verified = now(), revision = revision + 1 where home = $1 and revision = $6 returning home`,
        [...values, revision],
      )
    : await query(
        `insert into sms_panel (home, provider, credentials, sender_lines, sender_line) values ($1, $2, $3, $4, $5)
        on conflict do nothing returning home`,
        values,
      )
  return rows.length > 0
}

/** Chooses the account that sends, and its line. False if somebody has changed the panel since this revision. */
export const switchSmsPanel = async (
  { query }: Queries,
  workspace: string,
  { sender_line, is_enabled, revision }: Pick<SmsPanel, 'sender_line' | 'is_enabled' | 'revision'>,
) =>
  (
    await query(
      `update sms_panel set sender_line = $2, is_enabled = $3, revision = revision + 1
      where home = $1 and revision = $4 returning home`,
      [workspace, sender_line, is_enabled, revision],
    )
  ).length > 0

const month = `date_trunc('month', now(), 'UTC')`

/**
 * What a workspace has sent this month, all months being those of the universal time. What no provider has taken for five
 * days is given up: see jobs.ts.
 */
export async function readSmsUsage({ query }: Queries, workspace: string, limit: number | undefined) {
  const [sums] = await query<Omit<SmsUsage, 'used' | 'limit' | 'remaining'>>(
    `select coalesce(sum(parts) filter (where accepted is not null), 0)::int "acceptedSegments",
      coalesce(sum(parts) filter (where accepted is null), 0)::int "reservedSegments",
      count(accepted)::int "acceptedMessages", ${month} + interval '1 month' "resetsAt"
    from text_message where home = $1 and created >= ${month}
      and (accepted is not null or created > now() - interval '5 days')`,
    [workspace],
  )
  const used = sums!.acceptedSegments + sums!.reservedSegments
  return { ...sums!, used, limit: limit ?? null, remaining: limit === undefined ? null : Math.max(0, limit - used) }
}

/** Sets the parts of a message aside, unless the allowance of its workspace is used up. The same message counts once. */
async function reserve(queries: Queries, workspace: string, id: string, parts: number, limit: number | undefined) {
  await waitForTurn(queries, `text messages of ${workspace}`)
  const [known] = await queries.query('select from text_message where id = $1', [id])
  if (known) return true
  await queries.query(`delete from text_message where home = $1 and created < ${month}`, [workspace])
  const { remaining } = await readSmsUsage(queries, workspace, limit)
  if (remaining !== null && remaining < parts) return false
  await queries.query('insert into text_message (id, home, parts) values ($1, $2, $3)', [id, workspace, parts])
  return true
}

/**
 * Sends text messages in the name of a workspace: through its own account if it has one, and within its allowance. Says whether
 * the message has gone.
 */
export function openWorkspaceSms(settings: Settings) {
  const send = openSms(settings)
  return async (workspace: string, message: TextMessage, { id, change }: Pick<Working, 'id' | 'change'>) => {
    const parts = smsSegments(message.text).segments
    const way = await change(async ({ queries }) => {
      const mayGo = await reserve(queries, workspace, id, parts, settings.SMS_MONTHLY_PARTS)
      return mayGo ? { panel: await readSmsPanel(queries, workspace) } : null
    })
    if (!way) return false // the person finds it in their inbox
    await send({ ...message, from: way.panel?.is_enabled ? way.panel.sender_line : undefined })
    await change(({ queries }) => queries.query('update text_message set accepted = now() where id = $1', [id]))
    return true
  }
}
