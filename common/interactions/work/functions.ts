import { change, read } from '#common/core/functions.ts'
import type { ContainerLevel, ContainerType, InteractionContainer } from '#common/interactions/work/containers.ts'
import type { SharedTaskStatus } from '#common/interactions/work/records.ts'

/** A task that one side has handed over, as the caller may know of it. */
export interface SharedTask {
  id: string
  title: string
  status: SharedTaskStatus
  /** Who has handed it over, from where, and when. */
  sharedBy: string
  sourceWorkspaceId: string
  createdAt: string
  /** Only those learn the task that it was made of who can open it. */
  sourceTaskId: string | null
  /** The task in the shared space. */
  taskId: string
  /** That one is done. */
  isCompleted: boolean
  containerId: string | null
  /** Missing for the other side if that is not to know. */
  assigneeEmail: string | null
  /** The other side sees who that is. */
  isAssigneeShown: boolean
  /** The linked task that the receiving side keeps for itself. */
  privateTaskId: string | null
  attachmentCount: number
  note: string | null
}

/** What lies in the shared space, and what was handed over. */
export interface SharedWork {
  containers: InteractionContainer[]
  shared_tasks: SharedTask[]
}

export const getSharedWork = read<(input: { id: string; workspace_id: string }) => SharedWork>({ staleIfError: false })

export interface OnInteraction {
  id: string
  /** For which side the caller acts. */
  workspace_id: string
}
export type OnContainer = OnInteraction & { container_id: string }

export const createContainer =
  change<(input: OnInteraction & { name: string; type: ContainerType; parent_id: string | null }) => SharedWork>()
export const updateContainer = change<(input: OnContainer & { name: string; parent_id: string | null }) => SharedWork>()
/** Puts what lies together into this order. */
export const reorderContainers = change<
  (input: OnInteraction & { parent_id: string | null; ordered_ids: string[] }) => SharedWork
>({ cooldownMs: 0 })
/** With all that lies in it. */
export const archiveContainer = change<(input: OnContainer) => SharedWork>()
export const restoreContainer = change<(input: OnContainer) => SharedWork>()
/** Puts it into the trash of the workspace that holds the shared space. */
export const deleteContainer = change<(input: OnContainer) => SharedWork>()
export const updateContainerAccess = change<
  (input: OnContainer & { participant_id: string; access_level: ContainerLevel }) => SharedWork
>({
  cooldownMs: 0,
})
/** Brings a folder of the workspace that holds the shared space into that, with its lists and tasks. */
export const moveFolderIn = change<(input: OnInteraction & { folder_id: string }) => SharedWork>()

export const shareTask = change<
  (
    input: OnInteraction & {
      source_task_id: string
      /** It stands in the shared space at once, and waits for no router. */
      publish_now: boolean
      selected_attachment_ids: string[]
    },
  ) => { id: string }
>()

/** The tasks of the other side that the caller has got without being named to it, by their ids. */
export const listRoutedTasks = read<(input: { workspace_id: string }) => string[]>({ staleIfError: false })

export interface Routing {
  action: 'ROUTE' | 'DECLINE'
  assignee_email?: string
  assignee_visible?: boolean
  container_id?: string
  create_private_task?: boolean
  destination_list_id?: string
  status?: Exclude<SharedTaskStatus, 'DECLINED'>
  note?: string
}
/** Decides where a task goes that was handed over. */
export const updateSharedTask = change<(input: OnInteraction & { task_id: string } & Routing) => SharedWork>()
