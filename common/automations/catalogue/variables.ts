import type { ParameterKind } from '#common/automations/catalogue/featureRules.ts'

/** What texts of steps can name, in the order in which it is offered. A number after `today+` counts the days from then. */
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

/** Where a text names one. */
export const variablePattern = /\{\{\s*([\w.]+(?:\+\d{1,4})?)\s*\}\}/g

/** What the last step "Ask AI" has brought, for the steps after it. */
export const AI_ANSWER_VARIABLE = '{{ai.answer}}'

/** In these the values are filled in. */
export const WRITTEN_KINDS: readonly ParameterKind[] = ['text', 'lines', 'peopleLines']
