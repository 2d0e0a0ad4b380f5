/*
 * Keeps how and on which side a task opens, and follows the width of the window. The mode and dock
 * are read from the device once at mount; choosing another updates the state and storage together,
 * while other mounted users of the hook keep theirs.
 */
import { useState, useSyncExternalStore } from 'react'
import { deviceStorage } from '#client/core/session/deviceStorage.ts'
import {
  readTaskDetailSideDock,
  readTaskDetailViewMode,
  TASK_DETAIL_COMPACT_QUERY,
  type TaskDetailSideDock,
  type TaskDetailViewMode,
} from '#client/ui/loaders/taskDetailLayout.ts'

const compactQuery = () => matchMedia(TASK_DETAIL_COMPACT_QUERY)

function followCompact(listener: () => void) {
  // Each `matchMedia` call gives a new object, so the listener must be removed from the same one
  // it was added to.
  const query = compactQuery()
  query.addEventListener('change', listener)
  return () => query.removeEventListener('change', listener)
}

export type DetailLayout = ReturnType<typeof useDetailLayout>

/** Where tasks open on this device, and whether there is room for what happens beside what is. */
export function useDetailLayout() {
  const [mode, setMode] = useState(() => readTaskDetailViewMode())
  const [dock, setDock] = useState(() => readTaskDetailSideDock())
  // `followCompact` stands outside the hook because a new function on each render would subscribe
  // anew each time.
  const isCompact = useSyncExternalStore(followCompact, () => compactQuery().matches)
  return {
    mode,
    dock,
    isCompact,
    isSinglePane: isCompact || mode === 'side',
    chooseMode(next: TaskDetailViewMode) {
      setMode(next)
      deviceStorage.set('task-details-view-mode', next)
      deviceStorage.set('task-details-view-mode-version', 'popup-default-v1')
    },
    chooseDock(next: TaskDetailSideDock) {
      setDock(next)
      deviceStorage.set('task-details-side-dock', next)
      deviceStorage.set('task-details-side-dock-version', 'right-default-v1')
    },
  }
}
