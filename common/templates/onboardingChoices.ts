import type { Language } from '#common/core/text/language.ts'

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
