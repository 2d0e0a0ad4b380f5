import { Activity, type ReactNode, useState } from 'react'
import type { TaskDetailTab } from '#client/tasks/detail/taskDetail.ts'

interface TaskPanelProps {
  id: TaskDetailTab
  active: TaskDetailTab
  children: ReactNode
}

/** What a tab of the task shows. Once opened it stays as it is, with all that somebody has typed. */
export function TaskPanel({ id, active, children }: TaskPanelProps) {
  const isActive = id === active
  const [wasOpened, setWasOpened] = useState(isActive)
  if (isActive && !wasOpened) setWasOpened(true)
  return (
    <div
      role="tabpanel"
      id={`task-detail-panel-${id}`}
      aria-labelledby={`task-detail-tab-${id}`}
      hidden={!isActive}
      className="task-detail-panel"
    >
      {wasOpened && <Activity mode={isActive ? 'visible' : 'hidden'}>{children}</Activity>}
    </div>
  )
}
