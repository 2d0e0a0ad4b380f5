import type { RecordOf } from '#common/core/records.ts'
import type { Changing } from '#server/core/feature.ts'
import type { News } from '#server/core/outside/messageService.ts'
import { messageArrived } from '#server/crm/messaging/shared/messageArrived.ts'
import { noteState } from '#server/crm/messaging/shared/noteState.ts'

/** Stores what a service has told us, each message once. */
export async function takeNews(
  c: Changing,
  { channel, ...connection }: RecordOf<'CrmChannel'>,
  { arrivals, receipts }: News,
) {
  for (const arrival of arrivals) await messageArrived(c, { connection: { ...connection, channel }, ...arrival })
  const place = { workspace: connection.workspace_id ?? '', channel_id: connection.id }
  for (const { external_id, state, problem } of receipts)
    await noteState(c, { ...place, external_id }, state, { problem })
}
