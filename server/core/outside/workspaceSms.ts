import { smsSegments } from '#common/core/text/smsSegments.ts'
import type { SmsUsage } from '#common/usage/functions.ts'
import type { SmsProviderId } from '#common/usage/smsPanels.ts'
import type { Queries } from '#server/core/database/database.ts'
import { waitForTurn } from '#server/core/database/waitForTurn.ts'
import type { Changing } from '#server/core/feature.ts'
import { ServiceError } from '#server/core/outside/askService.ts'
import { readSecret } from '#server/core/outside/secrets.ts'
import { hasSms, openSms, type TextMessage, unlessLost } from '#server/core/outside/sms.ts'
import { openSmsProvider, type SmsKey } from '#server/core/outside/smsProviders.ts'
import type { Settings } from '#server/core/settings.ts'

/** The account of a workspace that sends its notices, if it has chosen one that lets us in. */
export async function findNoticePanel({ query }: Queries, workspace: string) {
  const [panel] = await query<{ id: string; provider: SmsProviderId; line: string }>(
    `select id, doc->>'provider' provider, doc->>'noticeLine' line from record
    where home = $1 and kind = 'SmsPanel' and doc->>'noticeLine' <> ''
      and doc->>'last_error' is distinct from 'REFUSED' limit 1`,
    [workspace],
  )
  return panel
}

/** Whether a workspace can tell its people by text message: through an account of its own, or through that of the platform. */
export const sendsNotices = async (queries: Queries, settings: Settings, workspace: string) =>
  hasSms(settings) || !!(await findNoticePanel(queries, workspace))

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

/** For a message that has not left, and that nobody sends again. */
export const freeReserved = ({ query }: Queries, id: string) =>
  query('delete from text_message where id = $1 and accepted is null', [id])

/**
 * Sends text messages in the name of a workspace, within its allowance: through its own account if it has chosen one, and through that of
 * the platform if that does not take them. Says whether the message has gone. `noteRefusal` hears of an account that refuses what opens it.
 */
export function openWorkspaceSms(
  settings: Settings,
  noteRefusal: (c: Changing, workspace: string, id: string) => Promise<unknown>,
) {
  const send = openSms(settings)
  return async (workspace: string, message: TextMessage, { id, change }: { id: string } & Pick<Changing, 'change'>) => {
    const parts = smsSegments(message.text).segments
    const way = await change(async ({ queries }) => {
      const panel = await findNoticePanel(queries, workspace)
      if (!panel && !hasSms(settings)) return null
      const mayGo = await reserve(queries, workspace, id, parts, settings.SMS_MONTHLY_PARTS)
      return mayGo ? { panel, secret: panel && (await readSecret(queries, settings, panel.id)) } : null
    })
    if (!way) return false // the person finds it in their inbox
    const { panel, secret } = way
    if (!panel || !secret) await send(message)
    else
      try {
        const access = { key: JSON.parse(secret) as SmsKey, line: panel.line }
        await openSmsProvider(settings, panel.provider).send(access, message.to, message.text).catch(unlessLost)
      } catch (error) {
        if (error instanceof ServiceError && error.outcome === 'REFUSED')
          await change(async c => {
            // Somebody may have connected it again meanwhile.
            if ((await readSecret(c.queries, settings, panel.id)) === secret) await noteRefusal(c, workspace, panel.id)
          })
        if (!hasSms(settings)) throw error
        console.error(`The account of a workspace sends no text messages: ${String(error)}`)
        await send(message)
      }
    await change(({ queries }) => queries.query('update text_message set accepted = now() where id = $1', [id]))
    return true
  }
}
