import { change } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'

/** Says for how many days a workspace keeps what is deleted from now on. */
export const setTrashRetention = change<(input: { workspace_id: string; days: number }) => RecordOf<'Workspace'>>()
