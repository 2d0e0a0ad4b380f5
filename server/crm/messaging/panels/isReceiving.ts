import type { RecordOf } from '#common/core/records.ts'
import { SMS_PROVIDERS } from '#common/usage/smsPanels.ts'
import type { Reading } from '#server/core/feature.ts'

const MINUTE = 60_000

/**
 * Whether what people answer to a line comes in here: only then they can opt out. `isUpToDate`: nothing is left to be fetched from when it
 * did not.
 */
export async function isReceiving(
  { id: panel_id, provider }: Pick<RecordOf<'SmsPanel'>, 'id' | 'provider'>,
  line: string,
  c: Pick<Reading, 'asSystem'>,
) {
  const [receiving] = await c.asSystem.list('ReceivingSettings', { query: { panel_id }, limit: 1 })
  if (!receiving?.enabled || !receiving.lines.includes(line)) return
  // Who calls us is asked himself only now and then.
  const late = SMS_PROVIDERS[provider].inboundPolling ? 15 * MINUTE : 150 * MINUTE
  return { isUpToDate: Date.parse(receiving.since) > Date.now() - late }
}
