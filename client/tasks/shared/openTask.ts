import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { preloadPage } from '#client/core/navigation/pageRegistry.ts'
import { preloadSlot, type Slots } from '#client/ui/frame/Slot.tsx'

interface TaskPlace {
  tab?: string
  comment_id?: string
  /** The one to which that comment replies. */
  root_comment_id?: string | null
}

/** Where a task opens, over whatever page is open. A link to it is all that it takes. */
export const taskAddress = (taskId: string, place: TaskPlace = {}) =>
  createPageUrl('TaskPermalink', { task_id: taskId, ...place })

const parts: (keyof Slots)[] = [
  'TaskHeader',
  'TaskMenu',
  'TaskProperties',
  'TaskFields',
  'TaskDescription',
  'TaskAttachments',
  'TaskSubtasks',
  'TaskChecklists',
  'TaskLinks',
  'TaskActivity',
  'TaskFollowers',
  'TaskOverlay',
]

/** For what leads to tasks: loads their code before somebody opens one, so that it is there at once. */
export const preloadTaskDetail = () =>
  void Promise.all([preloadPage('TaskPermalink'), ...parts.map(preloadSlot)]).catch(() => {}) // says so when it opens
