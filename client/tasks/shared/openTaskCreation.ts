import { createDialog } from '#client/ui/kit/createDialog.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { TaskFields } from '#common/tasks/records.ts'

/** What somebody who asks for a new task knows of it already. */
export interface TaskCreation {
  /** Without a list the person is asked for one first. */
  listId?: string
  /** Where the list lies, if that is not the active workspace. */
  workspaceId?: string
  status?: string
  /** It goes into the person's own list, which nobody else sees. */
  isPersonal?: boolean
  /** What the form begins with, such as the text of a message. */
  values?: Partial<TaskFields>
  /** Names what the task is made of, such as "clip-task:7": that becomes one task, however often it is asked for. */
  submitOnceKey?: string
  /** Asked right before the task is created. False leaves the form open, and says by itself why. */
  beforeCreate?: () => Promise<boolean>
  onCreated?: (task: RecordOf<'Task'>) => unknown
}

/** Opens the form for a new task over any page. */
export const openTaskCreation = createDialog<TaskCreation>(() => import('#client/tasks/TaskCreationModal.tsx'))
