import { createContext, use } from 'react'
import type { RuleDraft } from '#client/automations/editor/ruleDraft.ts'
import type { EditorChoices } from '#client/automations/editor/useEditorChoices.ts'
import type { AutomationOption } from '#client/automations/shared/AutomationChoice.tsx'
import type { OfferedConditions } from '#client/automations/shared/conditions/OfferedConditions.ts'
import type { ParameterKind } from '#common/automations/catalogue/featureRules.ts'
import type { automationPriorityOptions, StatusOption } from '#common/automations/catalogue/options.ts'
import type { ActionPath, TaskContext } from '#common/automations/model/rule.ts'
import type { TaskPriority } from '#common/tasks/priorities.ts'

/** What the parts of the editor know of the rule around them. */
export interface RuleEditing {
  choices: EditorChoices
  draft: RuleDraft
  change: (patch: Partial<RuleDraft>) => void
  /** What the event allows conditions to ask for. */
  offered: OfferedConditions
  /** Those that apply where the rule listens. */
  statusOptions: readonly StatusOption[]
  priorities: readonly TaskPriority[]
  priorityOptions: ReturnType<typeof automationPriorityOptions>
  /** What people can choose, by what a field or parameter holds. */
  optionsByKind: { readonly [Kind in ParameterKind]?: readonly AutomationOption[] }
  /** What this server can hear and do, with the reason where something is closed to this person. */
  eventOptions: readonly AutomationOption[]
  actionOptions: readonly AutomationOption[]
}

/** Where a step stands, and on which task it works. */
export interface ActionPlace {
  path: ActionPath
  taskContext: TaskContext | undefined
}

export const RuleEditingContext = createContext<RuleEditing | null>(null)

export function useRuleEditing() {
  const editing = use(RuleEditingContext)
  if (!editing) throw new Error('useRuleEditing must be used within an AutomationRuleEditor')
  return editing
}
