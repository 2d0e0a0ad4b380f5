import type { TaskPriority } from '#common/tasks/priorities.ts'
import type { StatusRecord } from '#common/tasks/statusVocabulary.ts'

interface TemplateFields {
  kind: 'statuses' | 'priorities' | 'tags'
  name: string
  items: object[]
}

declare module '#common/core/records.ts' {
  interface Records {
    /** The priorities of a place that does not go by those of the level above. */
    PriorityWorkflow: {
      scope_type: 'workspace' | 'space' | 'list'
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
    /** Statuses, priorities or tags under one name, for any place of the workspace to begin with. */
    WorkflowTemplate: TemplateFields
    /** The same for the personal list of one person, who alone sees it. */
    PersonalWorkflowTemplate: TemplateFields
  }
}
