import { change, read } from '#common/core/functions.ts'
import type { RecordOf, Records } from '#common/core/records.ts'
import type { Hierarchy } from '#common/spaces/functions.ts'
import type { StatusRecord } from '#common/tasks/statusVocabulary.ts'
import type { TaskTag } from '#common/tasks/taskTags.ts'

interface StatusChange {
  /** In their order. */
  statuses: StatusRecord[]
  /** On which state of the stored statuses this is based. */
  expected_status_workflow_revision: number
  /** Which status the tasks of a deleted one get instead, by their keys. */
  removed_status_targets?: Record<string, string> | null
}

/**
 * The statuses that a space gives to all its lists, or those that a folder's lists or one list have instead. None: the scope
 * goes by those of the level above again.
 */
export interface StatusScopeChange extends StatusChange {
  space_id: string
  statuses_scope_type: 'space' | 'folder' | 'list'
  statuses_scope_id: string
}

/** What the server refuses with, beside the message. */
export interface StatusInUse {
  code: 'STATUS_IN_USE'
  affected_statuses: { value: string; affected_task_count: number; affected_subtask_count: number }[]
}

export const updateSpaceStatuses = change<(input: StatusScopeChange) => RecordOf<'Space'>>()

/** Replaces the statuses of the person's own list. */
export const updatePersonalStatuses = change<(input: StatusChange) => RecordOf<'PersonalWorkflow'>>()

/** Those of the caller's own list have no id. */
export interface TagScope {
  scope_type: 'space' | 'list' | 'personal'
  scope_id: string
}

/** Adds a tag to those of a space or a list, or changes the one with its id. Tasks follow a new name. */
export const saveTag = change<(input: TagScope & { tag: TaskTag }) => Partial<Hierarchy>>()

/** Deletes a tag, also from the tasks that go by it. */
export const deleteTag = change<(input: TagScope & { tag_id: string }) => Partial<Hierarchy>>()

export type TagWorkflowChange = TagScope & {
  /** Null: the list goes by the tags of its space. */
  tags: TaskTag[] | null
  /** Those on which this is based. */
  expected_tags: TaskTag[] | null
}

/** Replaces all tags of a space or a list. */
export const updateTagWorkflow = change<(input: TagWorkflowChange) => Partial<Hierarchy>>()

export type PriorityWorkflowChange = Records['PriorityWorkflow'] & {
  /** `inherit`: the place goes by the priorities of the level above again. */
  mode: 'custom' | 'inherit'
  /** The revision of what the place has had until now, if it has had any of its own. */
  expected_version: string | null
  /** Which priority the tasks of a deleted one get instead. */
  replacements?: Record<string, string>
}

/** What the server refuses with, beside the message. */
export interface PriorityInUse {
  code: 'TASK_PRIORITY_IN_USE'
  affected_priorities: { value: string; count: number }[]
}

/** Gives a place priorities of its own, or those of the level above. */
export const updateTaskPriorityWorkflow = change<(input: PriorityWorkflowChange) => { affected_task_count: number }>()

/** The revision is the one that the person has seen: what has become of a template since then is not lost. */
interface SeenTemplate {
  template_id: string
  /** A `PersonalWorkflowTemplate`, which the person may change on another device. */
  is_own?: boolean
  revision: string
}

/** `moves`: it was shared and is the person's alone from now on, or the other way round. Then it is a new one. */
export const updateWorkflowTemplate =
  change<
    (
      input: SeenTemplate & Pick<Records['WorkflowTemplate'], 'name' | 'items'> & { moves?: boolean },
    ) => RecordOf<'WorkflowTemplate'>
  >()

export const deleteWorkflowTemplate = change<(input: SeenTemplate) => { id: string }>()

/**
 * What the tasks go by that somebody reaches, as far as it stands in places that they don't reach: whoever was let into a single list
 * of a private space works with the statuses of that space.
 */
export interface Surroundings {
  spaces: Pick<RecordOf<'Space'>, 'id' | 'statuses' | 'tags' | 'custom_field_inherit_from_list_id'>[]
  folders: Pick<RecordOf<'Folder'>, 'id' | 'custom_field_inherit_from_list_id'>[]
  fields: RecordOf<'CustomField'>[]
  priorities: RecordOf<'PriorityWorkflow'>[]
}

export const readSurroundings = read<(input: { workspace_id?: string }) => Surroundings>()
