import { eventOf } from '#common/automations/catalogue/events.ts'
import type { ParameterKind } from '#common/automations/catalogue/featureRules.ts'
import { triggerTaskContext } from '#common/automations/catalogue/triggers.ts'

/** What texts of steps can name after any event, in the order in which it is offered. After `today+` stands a number of days. */
export const AUTOMATION_VARIABLES = [
  '{{task.title}}',
  '{{task.id}}',
  '{{task.task_number}}',
  '{{task.status}}',
  '{{task.priority}}',
  '{{task.due_date}}',
  '{{task.assignee}}',
  '{{workspace.name}}',
  '{{list.name}}',
  '{{space.name}}',
  '{{task.url}}',
  '{{creator.email}}',
  '{{followers.count}}',
  '{{today}}',
  '{{tomorrow}}',
  '{{now}}',
  '{{today+2}}',
] as const

/** The same in rules on this event: what it is about comes first, which often is no task. */
export function variablesAfter(event: string): readonly string[] {
  const { variables, facts = [] } = eventOf(event) ?? {}
  const told = triggerTaskContext(event) ? [] : ['title', 'description'].filter(fact => facts.includes(fact))
  const own = variables ?? told.map(fact => `event.${fact}`)
  return [...own.map(name => `{{${name}}}`), ...AUTOMATION_VARIABLES]
}

/** Where a text names one. */
export const variablePattern = /\{\{\s*([\w.]+(?:\+\d{1,4})?)\s*\}\}/g

/** What the last step "Ask AI" has brought, for the steps after it. */
export const AI_ANSWER_VARIABLE = '{{ai.answer}}'

/** In these the values are filled in. */
export const WRITTEN_KINDS: readonly ParameterKind[] = ['text', 'lines', 'peopleLines']
