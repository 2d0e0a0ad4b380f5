import { deviceStorage } from '#client/core/session/deviceStorage.ts'

// How this device opens a task. Whoever stores a choice stores its marker along: what an earlier version kept without one
// meant something else.

export type TaskDetailViewMode = 'side' | 'popup' | 'full'
export type TaskDetailSideDock = 'left' | 'right'

/** There is room for one pane only. */
export const TASK_DETAIL_COMPACT_QUERY = '(max-width: 1024px)'

type Kept = Pick<typeof deviceStorage, 'get'>

export const normalizeTaskDetailViewMode = (value: unknown): TaskDetailViewMode =>
  value === 'side' || value === 'full' ? value : 'popup'

export const readTaskDetailViewMode = (storage: Kept = deviceStorage) =>
  storage.get('task-details-view-mode-version') === 'popup-default-v1'
    ? normalizeTaskDetailViewMode(storage.get('task-details-view-mode'))
    : 'popup'

export const normalizeTaskDetailSideDock = (value: unknown): TaskDetailSideDock => (value === 'left' ? value : 'right')

export const readTaskDetailSideDock = (storage: Kept = deviceStorage) =>
  storage.get('task-details-side-dock-version') === 'right-default-v1'
    ? normalizeTaskDetailSideDock(storage.get('task-details-side-dock'))
    : 'right'
