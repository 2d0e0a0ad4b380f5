import type { Language } from '#common/core/text/language.ts'
import type { ImportKind } from '#common/transfer/importColumns.ts'
import type { ImportStage } from '#common/transfer/importStages.ts'

/** Something of a file that could not be imported. */
export interface RefusedRow {
  /** The line of a table, or which of the backup's tasks it is. */
  line: number
  title: string
  reason: Record<Language, string>
}

declare module '#common/core/records.ts' {
  interface Records {
    /** One run of an import. Only the server writes these, as it goes on. */
    WorkspaceImport: {
      kind: ImportKind
      file_name: string
      /** The stored file, until the run is over. */
      file_url?: string | null
      /** Tasks that are here already are left alone, whatever the file says of them. */
      skip_existing: boolean
      time_zone: string
      /** 5/4 is in April, as far as the file does not tell. */
      is_day_first?: boolean
      /** 1.000 is a thousand, where nothing else in its column tells. */
      has_decimal_commas?: boolean
      status: 'RUNNING' | 'DONE' | 'FAILED'
      stage: ImportStage
      /** How far the stage is. */
      done: number
      total: number
      created_tasks: number
      skipped_duplicates: number
      conflict_count: number
      refused_count: number
      /** The first of them. */
      refused: RefusedRow[]
      /** People of the file who are not in the workspace. */
      unknown_people: string[]
      /** What only the importer reaches until they open it to others, since some were kept out of it. */
      closed_places?: string[]
      /** Why it has failed. */
      problem?: Record<Language, string> | null
    }
  }
}
