import type { AutomationEventType, TriggerFilters } from '#common/automations/catalogue/events.ts'
import { creationSourceLabel } from '#common/automations/catalogue/labels.ts'
import { textIn } from '#common/automations/sentences/copy.ts'
import { joinAutomationWords } from '#common/automations/sentences/joinAutomationWords.ts'
import { type AutomationNameMaps, nameIn, personIn } from '#common/automations/sentences/nameMaps.ts'
import { toPhrase } from '#common/automations/sentences/toPhrase.ts'
import { priorityName, stateName, statusName } from '#common/automations/sentences/valueNames.ts'
import type { Language } from '#common/core/text/language.ts'

const trimmed = (value: unknown) => String((value as string | number | null | undefined) ?? '').trim()

/** What follows the name of a trigger: "Status changed" and " to Review". Nothing where everything is let through. */
export function describeTriggerFilters(
  event: AutomationEventType | '',
  filters: TriggerFilters = {},
  language: Language = 'en',
  names: AutomationNameMaps = {},
) {
  const t = textIn(language)
  const after = (parts: readonly string[], joint = ' ') => {
    const text = parts.filter(Boolean).join(joint)
    return text && ` ${text}`
  }
  const afterDot = (text: string) => text && ` · ${text}`
  const either = (words: readonly string[]) => joinAutomationWords(words, language, 'or')
  const from = (value: string) => value && t('from {0}', value)
  const to = (value: string) => value && t('to {0}', value)
  const person = (label: unknown, email: unknown) => {
    const name = trimmed(label) || personIn(names, email)
    return name && t('for {0}', name)
  }
  const change = (before: unknown, now: unknown, nameOf: (value: string, language: Language) => string) => {
    const [old, next] = [trimmed(before), trimmed(now)]
    return after([from(old && nameOf(old, language)), to(next && nameOf(next, language))])
  }

  switch (event) {
    case 'task.created':
      return afterDot(
        either(
          (filters.creationSources ?? []).map(source => toPhrase(creationSourceLabel(source, language), language)),
        ),
      )
    case 'task.assignee_added':
    case 'task.assignee_removed': {
      const { memberLabels, memberEmails, memberLabel, memberEmail } = filters
      if (memberLabels?.length) return afterDot(either(memberLabels))
      if (memberEmails?.length) return afterDot(either(memberEmails.map(email => personIn(names, email))))
      return afterDot(memberLabel || personIn(names, memberEmail))
    }
    case 'task.custom_field_changed': {
      const { fieldKey, fieldLabel, fromValue, toValue } = filters
      if (!fieldKey) return ''
      const field = fieldLabel || nameIn(names.fieldNameByKey, fieldKey)
      return afterDot([field, from(trimmed(fromValue)), to(trimmed(toValue))].filter(Boolean).join(' '))
    }
    case 'task.status_changed':
      return change(filters.fromStatus, filters.toStatus, statusName)
    case 'task.priority_changed':
      return change(filters.fromPriority, filters.toPriority, priorityName)
    case 'task.due_date_changed':
      return change(filters.fromDueState, filters.toDueState, stateName)
    case 'task.assignee_changed': {
      const { fromAssigneeState, fromAssigneeEmail, toAssigneeState, toAssigneeEmail } = filters
      const state = (value: unknown) => trimmed(value) && stateName(trimmed(value), language)
      return after([
        from(state(fromAssigneeState)),
        from(personIn(names, fromAssigneeEmail)),
        to(state(toAssigneeState)),
        to(personIn(names, toAssigneeEmail)),
      ])
    }
    case 'task.tag_changed': {
      const [added, removed] = [trimmed(filters.addedTag), trimmed(filters.removedTag)]
      const parts = [added && t('added {0}', added), removed && t('removed {0}', removed)]
      return after([joinAutomationWords(parts, language)])
    }
    case 'task.date_offset': {
      const days = Number(filters.days) || 0
      const { source, fieldKey } = filters
      if (!source) return ''
      const date =
        source === 'custom_field'
          ? nameIn(names.fieldNameByKey, fieldKey)
          : t(source === 'start_date' ? 'the start date' : 'the due date')
      const ending = Math.abs(days) === 1 ? '' : 's'
      if (!days) return afterDot(t('on {0}', date))
      return afterDot(t(days < 0 ? '{0} day{1} before {2}' : '{0} day{1} after {2}', Math.abs(days), ending, date))
    }
    case 'member.joined_workspace':
    case 'member.invited':
    case 'member.removed':
    case 'member.role_changed': {
      const role = filters.roleLabel || nameIn(names.roleNameById, filters.roleId)
      return after([person(filters.memberLabel, filters.memberEmail), role && t('with role {0}', role)])
    }
    case 'chat.message_sent':
    case 'chat.reply_added':
    case 'chat.thread_created':
    case 'chat.message_reacted': {
      const channel = filters.channelLabel || nameIn(names.channelNameById, filters.channelId)
      return after([channel && t('in channel {0}', channel)])
    }
    case 'vault.item_shared':
    case 'rollcall.started':
    case 'rollcall.closed':
      return after([person(filters.memberLabel, filters.memberEmail)])
  }
  if (!event.startsWith('form.')) return ''
  const form = filters.formLabel || nameIn(names.formNameById, filters.formId)
  return after([form && t('for form {0}', form), person(filters.assigneeLabel, filters.assigneeEmail)])
}
