import type { InteractionTerms } from '#common/interactions/terms.ts'
import type { Routing, SharedTask } from '#common/interactions/work/functions.ts'

/** What a router has chosen so far. The rest stays as it is. */
export interface RoutingChoices {
  assigneeEmail?: string
  assigneeVisible?: boolean
  containerId?: string
  createPrivateTask?: boolean
  destinationListId?: string
  note?: string
}

/** What is asked of the server, when a router has chosen these. */
export function routingOf(
  choices: RoutingChoices,
  task: Pick<SharedTask, 'assigneeEmail' | 'containerId'>,
  { assigneeVisibility }: Pick<InteractionTerms, 'assigneeVisibility'>,
): Routing {
  return {
    action: 'ROUTE',
    assignee_email: choices.assigneeEmail ?? task.assigneeEmail ?? '',
    assignee_visible: choices.assigneeVisible ?? assigneeVisibility === 'EXPOSED',
    container_id: choices.containerId ?? task.containerId ?? '',
    create_private_task: !!choices.createPrivateTask,
    destination_list_id: choices.destinationListId ?? '',
    status: choices.assigneeEmail ? 'ASSIGNED' : 'ROUTING',
    note: choices.note?.trim() || undefined,
  }
}
