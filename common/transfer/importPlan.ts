import type { Day } from '#common/core/days.ts'
import type { TaskPriority } from '#common/tasks/priorities.ts'
import type { TaskFields } from '#common/tasks/records.ts'
import type { StatusRecord } from '#common/tasks/statusVocabulary.ts'
import type { TaskTag } from '#common/tasks/taskTags.ts'
import type { ImportedComment } from '#common/transfer/importedParts.ts'
import type { Notation } from '#common/transfer/importValues.ts'

// What a file wants in the workspace, whichever kind of file it is. Places and tasks go by the keys that they have there.

export interface PlannedPlace {
  key: string
  name: string
  is_private?: boolean
  member_emails?: string[]
  inherit_access?: boolean
  is_archived?: boolean
  /** How a new one looks. */
  description?: string | null
  color?: string | null
  icon?: string | null
}

export interface PlannedSpace extends PlannedPlace {
  /** For a new space. One that is there keeps its own. */
  statuses?: StatusRecord[]
  tags?: TaskTag[]
}

export interface PlannedFolder extends PlannedPlace {
  space: string
}

export interface PlannedList extends PlannedPlace {
  /** Null: the file does not say. */
  space: string | null
  folder?: string | null
  list_type?: 'list' | 'form' | null
  /** For a new list, if it has any of its own. */
  statuses?: StatusRecord[]
  tags?: TaskTag[]
}

/** What a row does: `upsert` creates a task, or changes the one that is there. */
export type RowOperation = 'upsert' | 'create' | 'update' | 'delete'

export interface PlannedTask {
  /** What the file calls it, or empty. It is imported once under each of these. */
  ref: string
  /** Where it stands in the file, for whoever looks for it there. */
  line: number
  operation: RowOperation
  title: string
  list: string | null
  parent?: string
  status: string
  /** By name or by address, if the file says so at all. */
  people?: string[]
  /** As far as the file knows them: null empties a field of a task that is there. */
  fields: Partial<TaskFields>
  /** By the name of the field. */
  custom: Record<string, string>
  /** Cells that say nothing to the field that they are for. */
  misfits?: string[]
  comments: ImportedComment[]
  created_by: string
  created_date: string | null
  /** Its first day in the file, by which tasks without a `ref` are told apart. */
  day: Day | null
}

export interface ImportPlan {
  spaces: PlannedSpace[]
  folders: PlannedFolder[]
  lists: PlannedList[]
  tasks: PlannedTask[]
  /** The types of new custom fields, by name. */
  fieldTypes: Record<string, string>
  /** How the columns of custom fields are written, by name. */
  notations: Record<string, Notation>
  /** Those that people could choose there. */
  priorities?: Pick<TaskPriority, 'value' | 'level'>[]
  /** The names of what comes back open to the importer alone. */
  closed?: string[]
}
