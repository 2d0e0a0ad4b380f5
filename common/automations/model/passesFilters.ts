import { normalizeEmail, normalizeEmails } from '#common/access/principals.ts'
import type { DueState, TriggerFilters } from '#common/automations/catalogue/events.ts'
import type { ConditionFacts } from '#common/automations/model/conditionFacts.ts'
import type { AutomationEvent } from '#common/automations/model/event.ts'
import type { AutomationTrigger } from '#common/automations/model/rule.ts'
import { sameStatus } from '#common/automations/model/sameStatus.ts'
import { addDays } from '#common/core/days.ts'
import { clockIn } from '#common/core/text/timeZones.ts'
import { normalizePriorityValue } from '#common/tasks/priorities.ts'
import { tagNameKey, uniqueTagNames } from '#common/tasks/taskTags.ts'

type Facts = Pick<ConditionFacts, 'now' | 'timeZone' | 'statuses'>
type Test = (filters: TriggerFilters, event: AutomationEvent, facts: Facts) => boolean

/** A filter that says nothing lets everything through. */
const isOpen = (wanted: unknown) => wanted == null || wanted === ''

function isInState(day: string | null | undefined, state: DueState | '' | undefined, { now, timeZone }: Facts) {
  const today = clockIn(timeZone, now).day
  const due = day?.slice(0, 10)
  switch (state) {
    case 'empty':
      return !due
    case 'set':
      return !!due
    case 'today':
      return due === today
    case 'tomorrow':
      return due === addDays(today, 1)
    case 'overdue':
      return !!due && due < today
    default:
      return true
  }
}

/** What stands in one list and not in the other. */
const added = (from: readonly string[], to: readonly string[]) => to.filter(each => !from.includes(each))

const wantedPeople = ({ memberEmails, memberEmail }: TriggerFilters) =>
  normalizeEmails([...(memberEmails ?? []), memberEmail])

/** Somebody has come into a list of people, or has left it. */
const movesPerson =
  (field: 'assignee_emails' | 'followers', isAdded: boolean): Test =>
  (filters, { changed }) => {
    const wanted = wantedPeople(filters)
    const [from, to] = [normalizeEmails(changed?.[field]?.from), normalizeEmails(changed?.[field]?.to)]
    return !wanted.length || (isAdded ? added(from, to) : added(to, from)).some(email => wanted.includes(email))
  }

const isPerson = (email: string | null | undefined, wanted: string | undefined) =>
  isOpen(wanted) || normalizeEmail(email) === normalizeEmail(wanted)

/** Values of custom fields can be anything that people choose among. */
const textOf = (value: unknown) =>
  (typeof value === 'object' ? JSON.stringify(value ?? '') : `${value as string | number | boolean}`).toLowerCase()
const isValue = (value: unknown, wanted: string | number | boolean | undefined) =>
  isOpen(wanted) || [value].flat().some(each => textOf(each) === textOf(wanted))

const tests: { [event: string]: Test | undefined } = {
  'task.created': ({ creationSources }, { source = 'user' }) =>
    !creationSources?.length || creationSources.includes(source),
  'task.status_changed': ({ fromStatus, toStatus }, { changed }, { statuses }) =>
    (isOpen(fromStatus) || sameStatus(changed?.status?.from, fromStatus, statuses)) &&
    (isOpen(toStatus) || sameStatus(changed?.status?.to, toStatus, statuses)),
  'task.priority_changed': ({ fromPriority, toPriority }, { changed }) =>
    [
      [fromPriority, changed?.priority?.from],
      [toPriority, changed?.priority?.to],
    ].every(([wanted, value]) => isOpen(wanted) || normalizePriorityValue(value) === normalizePriorityValue(wanted)),
  'task.assignee_changed'(filters, { changed }) {
    const [from, to] = [normalizeEmails(changed?.assignee_emails?.from), normalizeEmails(changed?.assignee_emails?.to)]
    const isIn = (people: readonly string[], state: string | undefined, email: string | undefined) =>
      (isOpen(state) || (state === 'set') === people.length > 0) &&
      (isOpen(email) || people.includes(normalizeEmail(email)))
    return (
      isIn(from, filters.fromAssigneeState, filters.fromAssigneeEmail) &&
      isIn(to, filters.toAssigneeState, filters.toAssigneeEmail)
    )
  },
  'task.assignee_added': movesPerson('assignee_emails', true),
  'task.assignee_removed': movesPerson('assignee_emails', false),
  'task.follower_added': movesPerson('followers', true),
  'task.follower_removed': movesPerson('followers', false),
  'task.tag_changed'({ addedTag, removedTag }, { changed }) {
    const [from, to] = [changed?.tags?.from, changed?.tags?.to].map(tags => uniqueTagNames(tags).map(tagNameKey))
    return (
      (isOpen(addedTag) || added(from!, to!).includes(tagNameKey(addedTag))) &&
      (isOpen(removedTag) || added(to!, from!).includes(tagNameKey(removedTag)))
    )
  },
  'task.due_date_changed': ({ fromDueState, toDueState }, { changed }, facts) =>
    isInState(changed?.due_date?.from, fromDueState, facts) && isInState(changed?.due_date?.to, toDueState, facts),
  'task.custom_field_changed'({ fieldKey, fromValue, toValue }, { changed }) {
    if (!fieldKey) return true
    const { from, to } = changed?.custom_fields_values ?? {}
    const [before, after] = [from?.[fieldKey], to?.[fieldKey]]
    return JSON.stringify(before) !== JSON.stringify(after) && isValue(before, fromValue) && isValue(after, toValue)
  },
}

/** Of everything that is about no task, the context says what the filters name. */
const ofContext: Test = ({ channelId, formId, assigneeEmail, roleId, ...filters }, { context }) => {
  const people = wantedPeople(filters)
  return (
    (isOpen(channelId) || context.channel_id === channelId) &&
    (isOpen(formId) || context.form_id === formId) &&
    isPerson(context.assignee_email ?? context.member_email, assigneeEmail) &&
    (isOpen(roleId) || context.role_id === roleId) &&
    (!people.length || people.includes(normalizeEmail(context.member_email)))
  )
}

/** Whether an event is among those to which a rule has narrowed down what it listens to. */
export function passesFilters({ filtersJson }: AutomationTrigger, event: AutomationEvent, facts: Facts) {
  const test = event.type.startsWith('task.') ? tests[event.type] : ofContext
  return test?.(filtersJson ?? {}, event, facts) ?? true
}
