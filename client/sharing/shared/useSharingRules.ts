import { useRecords } from '#client/core/data/useRecords.ts'
import { readSharingSwitches } from '#common/admin/sharingSwitches.ts'

/** What the owner of the workspace allows. The server sees to it: this only keeps from offering in vain. */
export const useSharingRules = () => readSharingSwitches(useRecords('WorkspaceSecurity', { limit: 1 }).records[0])
