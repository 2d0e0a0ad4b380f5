import type { Language } from '#common/core/text/language.ts'
import { catalogueItems, type TemplateItem } from '#common/templates/catalogue.ts'

/** What somebody has answered who sets up a new workspace without a template. */
export interface OnboardingChoices {
  /** They want none of it, whatever they have chosen before. */
  skip: boolean
  /** One of the `onboardingTemplates`. */
  templateId: string
  language: Language
  lists: boolean
  fields: boolean
  tasks: boolean
}

/** What the workspace then gets. */
export const normalizeOnboardingChoices = ({ skip, lists, fields, tasks }: OnboardingChoices) => ({
  lists: lists && !skip,
  fields: fields && !skip,
  tasks: tasks && !skip,
})

/** How many tasks show somebody around who begins without a template. */
const EXAMPLE_TASKS = 2

/** The template on which the questions go, with no other fields and tasks than those that are wanted. */
export function chosenContent(choices: OnboardingChoices): TemplateItem {
  const chosen = normalizeOnboardingChoices(choices)
  const template = catalogueItems('workspace', choices.language).find(({ id }) => id === choices.templateId)!
  const fields = chosen.fields ? template.fields : []
  const lists = template.lists.map((list, at) => ({
    ...list,
    fields,
    tasks: chosen.tasks && at === 0 ? list.tasks.slice(0, EXAMPLE_TASKS) : [],
  }))
  return { ...template, fields, lists, tasks: lists.flatMap(({ tasks }) => tasks) }
}
