import type { TaskPriority } from '#common/tasks/priorities.ts'

declare module '#common/core/records.ts' {
  interface Records {
    /** The priorities of a place that does not go by those of the level above. */
    PriorityWorkflow: {
      scope_type: 'workspace' | 'space' | 'list'
      scope_id: string
      /** The most important first. */
      priorities: TaskPriority[]
    }
    /** Statuses, priorities or tags under one name, for any place of the workspace to begin with. */
    WorkflowTemplate: {
      kind: 'statuses' | 'priorities' | 'tags'
      name: string
      items: object[]
    }
  }
}
