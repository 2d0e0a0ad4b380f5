import { change } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'

/**
 * Imports a backup or a table of tasks that the caller has uploaded, packed with gzip. The record that this answers says how
 * far it is. Of each workspace only the owner may do this, and one at a time.
 */
export const startWorkspaceImport = change<
  (input: {
    workspace_id: string
    kind: 'workspace_json' | 'workspace_csv'
    file_name: string
    /** What the upload has answered. */
    storage_key: string
    skip_existing: boolean
    /** In which the days of the file are read. */
    time_zone: string
    /** Whether 5/4 is in April where the caller lives. The file itself may say otherwise. */
    is_day_first?: boolean
    /** 1.000 is a thousand, where nothing else in its column tells. */
    has_decimal_commas?: boolean
  }) => RecordOf<'WorkspaceImport'>
>()
