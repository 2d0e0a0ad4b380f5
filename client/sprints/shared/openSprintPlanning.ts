import { createDialog } from '#client/ui/kit/createDialog.ts'

/** Starts and closes the sprints of a list, and says which tasks are in them. */
export const openSprintPlanning = createDialog<{ listId: string }>(
  () => import('#client/sprints/list/ListSprintPlanning.tsx'),
)
