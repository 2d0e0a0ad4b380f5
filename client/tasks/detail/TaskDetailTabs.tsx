import '#client/ui/kit/Tabs.css'
import type { ReactNode } from 'react'
import { BadgeNumber } from '#client/ui/kit/Badge.tsx'
import { tabKeys } from '#client/ui/kit/tabKeys.ts'

export interface TaskDetailTabItem<Id extends string = string> {
  id: Id
  label: string
  icon?: ReactNode
  /** Zero shows too. Without a number nothing does. */
  count?: number
}

interface TaskDetailTabsProps<Id extends string> {
  tabs: readonly TaskDetailTabItem<Id>[]
  activeTab: Id
  onSelect: (id: Id) => void
  /** What they are tabs of. */
  label: string
  idPrefix?: string
  /** The panel that a tab opens, if it is not one of its own. */
  panelForTab?: (id: Id) => string
}

/** The tabs of a task or a ticket. Their panels have the ids that these name, such as "task-detail-panel-activity". */
export function TaskDetailTabs<Id extends string>({
  tabs,
  activeTab,
  onSelect,
  label,
  idPrefix = 'task-detail',
  panelForTab = id => id,
}: TaskDetailTabsProps<Id>) {
  return (
    <div role="tablist" aria-label={label} className="rd-tabs">
      {tabs.map(({ id, label: name, icon, count }) => (
        <button
          key={id}
          type="button"
          role="tab"
          id={`${idPrefix}-tab-${id}`}
          aria-selected={id === activeTab}
          aria-controls={`${idPrefix}-panel-${panelForTab(id)}`}
          tabIndex={id === activeTab ? 0 : -1}
          data-task-tab={id}
          onClick={() => onSelect(id)}
          onKeyDown={tabKeys}
          className="rd-tab"
        >
          {icon}
          {name}
          {count !== undefined && <BadgeNumber>{count}</BadgeNumber>}
        </button>
      ))}
    </div>
  )
}
