import type { Changed } from '#common/core/history.ts'
import type { Changing } from '#server/core/feature.ts'
import { stopSequences } from '#server/crm/sequences/shared/stopSequences.ts'

/**
 * What a rule has sent to a lead has not surely arrived: nobody gets the second step without the first. But what nobody has begun to send, and
 * may have left all the same, has most probably done so before a backup was put back.
 */
export async function stopAfterLost(
  c: Changing,
  record_id: string,
  state: Changed<'CrmMessage' | 'OutgoingEmail'>['state'],
) {
  if (state?.from === 'QUEUED' && state.to === 'UNKNOWN') return
  const [lead] = await c.asSystem.list('CrmRecord', { query: { id: record_id, kind: 'LEAD' } })
  if (lead) await stopSequences(c, record_id, 'A message may not have been sent.')
}
