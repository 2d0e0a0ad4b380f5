import type { TaskPriority } from '#common/tasks/priorities.ts'
import type { StatusRecord } from '#common/tasks/statusVocabulary.ts'
import type { TaskTag } from '#common/tasks/taskTags.ts'

export interface TemplateFields {
  kind: 'statuses' | 'priorities' | 'tags'
  name: string
  items: object[]
}

declare module '#common/core/records.ts' {
  interface Records {
    /** The priorities of a place that does not go by those of the level above. Those of a personal list see only its owner. */
    PriorityWorkflow: {
      scope_type: 'workspace' | 'space' | 'list' | 'personal'
      scope_id: string
      /** The most important first. */
      priorities: TaskPriority[]
    }
    /** The statuses of somebody's personal list, once they have changed them. Nobody else sees it. */
    PersonalWorkflow: {
      owner_email: string
      statuses: StatusRecord[]
      status_workflow_revision: number
    }
    /** The tags of somebody's personal list, which nobody else sees. */
    PersonalTags: { tags: TaskTag[] }
    /** Statuses, priorities or tags under one name, for any place of the workspace to begin with. */
    WorkflowTemplate: TemplateFields
    /** The same for the personal list of one person, who alone sees it. */
    PersonalWorkflowTemplate: TemplateFields
  }
}
