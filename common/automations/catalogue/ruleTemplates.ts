/*
 * Builds ready rules in the chosen language, each with short texts for people beside the fields of
 * the rule itself. A small builder turns an event, its steps, filters and conditions into those
 * fields, and the list is put together from its results. The weekly rule needs one step more,
 * because its schedule is set on the trigger after the builder has run. The starter rule is an
 * entry of the same list, found by its id and flattened into one object.
 */
import { textIn } from '#common/automations/catalogue/copy.ts'
import type { AutomationEventType, TriggerFilters } from '#common/automations/catalogue/events.ts'
import type { AutomationAction, AutomationCondition } from '#common/automations/model/rule.ts'
import type { AutomationRuleFields } from '#common/automations/records.ts'
import { type AutomationSchedule, defaultAutomationSchedule } from '#common/automations/schedule.ts'
import type { Language } from '#common/core/text/language.ts'

export interface RuleTemplate {
  id: string
  name: string
  /** What it does, in two parts with a comma between them. */
  when: string
  then: string
  /** What only the workspace knows, such as a channel, is still missing. */
  rule: Omit<AutomationRuleFields, 'name' | 'run_as_user_email' | 'is_active'>
}

/**
 * The default `{}` is created on each call, so two steps without parameters do not share one
 * object.
 */
const step = (type: string, params: AutomationAction['params'] = {}): AutomationAction => ({ type, params })

/**
 * The scope is always the whole workspace, without an id. Where no conditions are given,
 * `conditions_json` is null and not an empty group; a single condition becomes a group joined by
 * AND.
 */
function ruleOf(
  eventType: AutomationEventType,
  actions_json: AutomationAction[],
  filtersJson: TriggerFilters = {},
  conditions: AutomationCondition[] = [],
): RuleTemplate['rule'] {
  return {
    scope_type: 'WORKSPACE',
    scope_id: null,
    trigger_json: { eventType, filtersJson },
    conditions_json: conditions.length ? { operator: 'AND', conditions } : null,
    actions_json,
  }
}

/** In Persian, weeks begin on Saturday. */
const weekly = (language: Language): AutomationSchedule => ({
  ...defaultAutomationSchedule(),
  frequency: 'WEEKLY',
  ...(language === 'fa' ? { calendar: 'persian', weekdays: [6] } : { weekdays: [1] }),
})

/** Rules with which most people begin. Each call makes them anew. */
export function ruleTemplates(language: Language = 'en'): RuleTemplate[] {
  const t = textIn(language)
  // Made before the list because `ruleOf` takes no schedule.
  const ofTheWeek = ruleOf('schedule.due', [step('create_task', { title: t('Plan the week') })])
  // The day is told twice: `weekly` sets it here, and the `when` text of the weekly entry spells
  // it out. Whoever changes one must change the other, in both branches of the language.
  ofTheWeek.trigger_json.schedule = weekly(language)
  return [
    {
      id: 'overdue',
      name: t('Remind of overdue tasks'),
      when: t('When a task is overdue'),
      then: t('tell its assignee'),
      rule: ruleOf('task.overdue', [step('notify_assignee')]),
    },
    {
      id: 'completed',
      name: t('Tell who follows that it is done'),
      when: t('When a task is completed'),
      then: t('tell its followers'),
      rule: ruleOf('task.completed', [step('notify_followers')]),
    },
    {
      id: 'urgent',
      name: t('Call out what is urgent'),
      when: t('When something becomes urgent'),
      then: t('write it in a channel'),
      rule: ruleOf(
        'task.priority_changed',
        [step('send_chat_message', { message: t('Urgent now: {0}', '{{task.title}} {{task.url}}') })],
        { toPriority: 'Urgent' },
      ),
    },
    {
      id: 'review',
      name: t('Somebody looks at it'),
      when: t('When a task goes to review'),
      then: t('assign a reviewer'),
      rule: ruleOf('task.status_changed', [step('add_assignee')], { toStatus: 'review' }),
    },
    {
      id: 'form',
      name: t('Work on what forms bring in'),
      when: t('When a form is submitted'),
      then: t('make a task of the answers'),
      rule: ruleOf('form.submitted', [step('create_task', { title: t('Look at the new answers') })]),
    },
    {
      id: 'weekly',
      name: t('The week begins'),
      when: language === 'fa' ? t('Every Saturday at 09:00') : t('Every Monday at 09:00'),
      then: t('create the tasks of the week'),
      rule: ofTheWeek,
    },
    {
      id: 'high-priority-overdue',
      name: t('High priority overdue alert'),
      when: t('When an important task is overdue'),
      then: t('tell its assignee and followers'),
      rule: ruleOf('task.overdue', [step('notify_assignee'), step('notify_followers')], {}, [
        { field: 'priority', op: 'is', value: 'High' },
      ]),
    },
  ]
}

/** A whole rule as an example, for whoever has nothing to try yet. */
export function starterRuleFromTemplate(language: Language = 'en') {
  // The `!` relies on this id staying in the list. If the entry were renamed or removed, `find`
  // would return undefined and the destructuring would throw.
  const { name, rule } = ruleTemplates(language).find(({ id }) => id === 'high-priority-overdue')!
  // The rule's fields come to lie beside the name. Who runs it and whether it is active are not
  // among them.
  return { name, ...rule }
}
