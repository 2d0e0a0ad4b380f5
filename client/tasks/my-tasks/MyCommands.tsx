import type { ComponentProps, ReactNode } from 'react'
import { getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import { ListCommands } from '#client/tasks/list/ListCommands.tsx'
import type { CountedStatus } from '#client/tasks/list/useListStatuses.ts'
import { myLayouts } from '#client/tasks/my-tasks/layouts.ts'
import type { MyTasksView } from '#client/tasks/my-tasks/tabs.ts'
import { openArrangements } from '#client/tasks/views/openArrangements.ts'
import { TASK_VIEW_TYPES } from '#common/tasks/viewPreferences.ts'

interface MyCommandsProps
  extends
    Pick<MyTasksView, 'preferences' | 'scope' | 'onChange' | 'catalogue'>,
    Pick<ComponentProps<typeof ListCommands>, 'download' | 'hasPersonalTasks'> {
  filters?: ReactNode
  counted: readonly CountedStatus[]
  closed?: number
}

/** What of somebody's tasks shows, and how. */
export const MyCommands = ({ scope, ...commands }: MyCommandsProps) => (
  <ListCommands
    {...commands}
    layout={myLayouts.find(({ key }) => key === commands.preferences.viewType)}
    layouts={myLayouts}
    onLayout={key => commands.onChange({ viewType: TASK_VIEW_TYPES.find(type => type === key) })}
    onArrange={() =>
      openArrangements({
        scope_type: 'WORKSPACE',
        scope_id: getActiveWorkspaceId(),
        scopeKey: 'my-tasks',
        scope,
      })
    }
  />
)
