import { createOpener } from '#client/ui/kit/createOpener.ts'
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

type Opened = TaskCreation & { key: number }

/** More than one, while the task of an earlier form is still on its way. */
const [show, useOpened] = createOpener<readonly Opened[]>()
let opened: readonly Opened[] = []
let lastKey = 0
let lastShown = 0

/** Opens the form for a new task over any page. Whoever asks again before it is there means the same one. */
export function openTaskCreation(creation: TaskCreation = {}) {
  if (opened.some(({ key }) => key > lastShown)) return
  show((opened = [...opened, { ...creation, key: ++lastKey }]))
}

/** The form is there. */
export const noteShownForm = (key: number) => void (lastShown = key)

export const endTaskCreation = (key: number) => show((opened = opened.filter(creation => creation.key !== key)))

export const useTaskCreations = () => useOpened() ?? []
