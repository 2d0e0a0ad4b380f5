import type { EventContext } from '#common/automations/model/event.ts'
import type { Fact } from '#common/automations/model/facts.ts'
import type { Changed } from '#common/core/history.ts'
import type { RecordOf } from '#common/core/records.ts'
import type { CustomField } from '#common/fields/customFields.ts'
import type { TaskPriority } from '#common/tasks/priorities.ts'
import type { StatusRecord } from '#common/tasks/statusVocabulary.ts'

type TaskFacts = Partial<RecordOf<'Task'>>

/** All that conditions may look at. What no condition reads may be left out. */
export interface ConditionFacts {
  /** As the change left it. In a branch: as it is by then. */
  task?: TaskFacts | null
  /** What the event has changed of it. */
  changed?: Changed<'Task'>
  context: EventContext
  /** Who has caused the event: the "current user". */
  actor: string | null
  /** As whom the rule runs: "me". */
  me: string
  now: Date
  /** That of the workspace, by which days begin. */
  timeZone: string
  /** Those of the task's list. */
  statuses?: readonly StatusRecord[]
  /** Those of its place. */
  priorities?: readonly TaskPriority[]
  /** Those of the task that conditions and filters name. */
  fields?: readonly CustomField[]
  /** Ids with their names: of the workspace, channel, form, list, space or role that the event or the task names. */
  names?: Readonly<Record<string, string>>
  /** For `time_in_status`, by `statusKey`. */
  minutesInStatus?: Readonly<Record<string, number>>
  actorRole?: string | null
  /** Asks a record of the CRM and its customer, or the answers to a form, as far as the rule's person sees them. */
  fieldOf?: (name: string) => Fact | undefined
  hasReminder?: boolean
  isRecurring?: boolean
}
