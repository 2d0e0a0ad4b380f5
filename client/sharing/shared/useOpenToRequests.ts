import { useRecords } from '#client/core/data/useRecords.ts'
import { readSharingSwitches } from '#common/admin/sharingSwitches.ts'
import { mayRequest } from '#common/sharing/mayRequest.ts'
import type { AskedAccess } from '#common/sharing/records.ts'

/** Whether the owner of the workspace lets people ask for this. Unknown while it loads. */
export function useOpenToRequests(action: AskedAccess) {
  const { records, isLoading } = useRecords('WorkspaceSecurity', { limit: 1 })
  return isLoading ? undefined : mayRequest(readSharingSwitches(records[0]), action)
}
