import type { RecordOf } from '#common/core/records.ts'
import { smsSegments } from '#common/core/text/smsSegments.ts'
import type { MessageTemplatePurpose } from '#common/crm/messaging/templates/records.ts'
import { MOST_CEILINGS } from '#common/crm/messaging/texts/records.ts'
import type { Changing } from '#server/core/feature.ts'

interface Way {
  channel_id: string
  line: string
  purpose: MessageTemplatePurpose
}

const costOf = ({ unit }: RecordOf<'SmsCeiling'>, text: string) =>
  unit === 'SMS_PARTS' ? smsSegments(text).segments : 1

/** Always in the same order, or two who are counted at once would wait for each other. */
async function findCeilings({ channel_id, line, purpose }: Way, c: Changing) {
  const query = { panel_id: channel_id, senderLine: line, purpose, enabled: true }
  const now = new Date().toISOString()
  const ceilings = await c.asSystem.list('SmsCeiling', { query, sort: 'created_date', limit: MOST_CEILINGS })
  return ceilings.filter(({ startsAt, endsAt }) => startsAt <= now && now < endsAt)
}

/**
 * Counts texts that are about to leave, and answers how many of them may: the first ones, until a ceiling is full. `c` stands in their
 * workspace.
 */
export async function spendTexts(way: Way, texts: readonly string[], c: Changing) {
  const ceilings = await findCeilings(way, c)
  if (!ceilings.length) return texts.length
  // Whoever is counted at the same time waits here.
  const locked: RecordOf<'SmsCeiling'>[] = []
  for (const { id } of ceilings) locked.push(await c.asSystem.update('SmsCeiling', id, () => ({})))
  const left = locked.map(({ ceiling, used }) => ceiling - used)
  let may = 0
  for (const text of texts) {
    const costs = locked.map(each => costOf(each, text))
    if (costs.some((cost, at) => cost > left[at]!)) break
    for (const [at, cost] of costs.entries()) left[at]! -= cost
    may++
  }
  if (may)
    for (const [at, { id, ceiling }] of locked.entries())
      await c.asSystem.update('SmsCeiling', id, { used: ceiling - left[at]! })
  return may
}

/** A text that was counted has surely not left. */
export async function giveBackText(way: Way, text: string, c: Changing) {
  for (const ceiling of await findCeilings(way, c))
    await c.asSystem.update('SmsCeiling', ceiling.id, ({ used }) => ({
      used: Math.max(0, used - costOf(ceiling, text)),
    }))
}
