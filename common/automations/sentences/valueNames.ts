import { automationValueLabel } from '#common/automations/catalogue/labels.ts'
import type { Language } from '#common/core/text/language.ts'
import { describeTaskPriority, isBuiltInPriority, normalizePriorityValue } from '#common/tasks/priorities.ts'
import { localizedStatusLabel } from '#common/tasks/statusLabels.ts'

/** A priority of the workspace's own is a name already. */
export const priorityName = (value: string, language: Language) =>
  isBuiltInPriority(normalizePriorityValue(value)) ? describeTaskPriority(value, language).label : value

export const statusName = (value: string, language: Language) => localizedStatusLabel(value, language)

/** What a state such as "empty" is called in the middle of a sentence. */
export const stateName = (value: string, language: Language) =>
  automationValueLabel(value, language).toLocaleLowerCase(language)
