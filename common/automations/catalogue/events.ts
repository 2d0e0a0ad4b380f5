import { type EventEntries, events } from '#common/automations/catalogue/allRules.ts'
import type { RuleEvent } from '#common/automations/catalogue/featureRules.ts'
import type { CreationSource } from '#common/automations/model/event.ts'

/** The part before the point says which area of the product tells of it. */
export type AutomationEventType = keyof EventEntries

/** What rules can hear, in the order in which people are offered it. */
export const automationEvents = Object.keys(events) as AutomationEventType[]

export const isAutomationEvent = (type: unknown): type is AutomationEventType =>
  typeof type === 'string' && Object.hasOwn(events, type)

/** What is known of an event. Older rules can have some that nobody knows any more. */
export const eventOf = (type: string): RuleEvent | undefined => {
  const known = type.trim()
  return isAutomationEvent(known) ? events[known] : undefined
}

/** What people change in an active rule on such an event is a draft until they publish it. */
export const isCrmEvent = (type: string) => type.startsWith('crm.')

/** Whether a rule on it hears only of the customers that its person sees. Others are begun by people, with what these see. */
export const hearsAsPerson = (type: string) => isCrmEvent(type) && !eventOf(type)?.actsAs

/** What follows for customers does not go on where it has stood still: it ends when somebody switches its rule off. All else is held. */
export const endsWhenOff = (type: string) => isCrmEvent(type) && !eventOf(type)?.isEnrolled

export type DueState = 'empty' | 'set' | 'today' | 'tomorrow' | 'overdue'
export type AssigneeState = 'empty' | 'set'

/** From which day `task.date_offset` counts. */
export type OffsetSource = 'due_date' | 'start_date' | 'custom_field'

/**
 * What narrows an event down. Each event reads its own; an empty one lets everything through. Labels only say what the id or
 * address beside them means.
 */
export interface TriggerFilters {
  creationSources?: CreationSource[]
  fromStatus?: string
  toStatus?: string
  fromPriority?: string
  toPriority?: string
  fromDueState?: DueState | ''
  toDueState?: DueState | ''
  fromAssigneeState?: AssigneeState | ''
  toAssigneeState?: AssigneeState | ''
  fromAssigneeEmail?: string
  toAssigneeEmail?: string
  addedTag?: string
  removedTag?: string
  fieldKey?: string
  fieldLabel?: string
  fromValue?: string | number | boolean
  toValue?: string | number | boolean
  /** Of `task.date_offset`: so many days after the date, or before it. */
  source?: OffsetSource
  days?: number | string
  businessDays?: boolean
  memberEmail?: string
  memberLabel?: string
  memberEmails?: string[]
  memberLabels?: string[]
  roleId?: string
  roleLabel?: string
  channelId?: string
  channelLabel?: string
  formId?: string
  formLabel?: string
  assigneeEmail?: string
  assigneeLabel?: string
  recordKind?: string
  stageId?: string
  stageLabel?: string
  queueId?: string
  queueLabel?: string
}
