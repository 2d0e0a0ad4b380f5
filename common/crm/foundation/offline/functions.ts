import { change, read } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { OfflineEdit, OfflineRecordItem, OfflineRecordPack } from '#common/crm/foundation/offline/offlinePack.ts'

/** `reviewed`: the person has approved that these records leave the server. Those that they may not read are left out. */
export const prepareOfflinePack =
  change<(input: { record_ids: string[]; reviewed: boolean }) => RecordOf<'CrmOfflinePack'>>()

/** Its records as they are now, without those that the person may not read any more. */
export const getOfflinePack = read<(input: { pack_id: string }) => OfflineRecordPack>({ staleIfError: false })

/** Does what somebody has changed without a connection, and answers the record as it then is. The same again changes nothing. */
export const syncOfflineEdit = change<
  (
    input: { pack_id: string; record_id: string; revision: number; reviewed: boolean } & OfflineEdit,
  ) => OfflineRecordItem
>({ cooldownMs: 0 })
