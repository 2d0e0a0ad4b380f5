/** ROUTING: it waits for a person, wherever it stands by now. */
export const SHARED_TASK_STATUSES = ['ROUTING', 'ASSIGNED', 'DECLINED'] as const
export type SharedTaskStatus = (typeof SHARED_TASK_STATUSES)[number]

declare module '#common/core/records.ts' {
  interface Records {
    /** Says of a task in the shared space that one side has handed it over, and what became of that. */
    SharedTask: {
      task_id: string
      interaction_id: string
      /** What it was made of. */
      source_task_id: string
      source_workspace_id: string
      status: SharedTaskStatus
      /** Where a router has put it. */
      container_id?: string | null
      note?: string | null
    }
    /** What the receiving side knows of it alone. */
    SharedTaskRouting: {
      shared_task_id: string
      /** Who has it, if the other side is not to see that. */
      assignee_email?: string | null
      private_task_id?: string | null
    }
  }
}
