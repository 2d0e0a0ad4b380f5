import type { TemplateItem } from '#common/templates/catalogue.ts'
import {
  chosenContent,
  normalizeOnboardingChoices,
  type OnboardingChoices,
} from '#common/templates/onboardingChoices.ts'
import type { Changing } from '#server/core/feature.ts'
import { createFields, createStarterTasks, fillSpace } from '#server/templates/shared/fillFromTemplate.ts'

/** Gives a new workspace a space with all that its template has. */
export async function addTemplateSpace(c: Changing, template: TemplateItem) {
  const { name, icon, color } = template
  await fillSpace(c, await c.create('Space', { name, icon, color }), template)
}

/** Gives a new workspace what its owner has asked for, and nothing else. */
export async function setUpWorkspace(c: Changing, choices: OnboardingChoices) {
  const template = chosenContent(choices)
  if (normalizeOnboardingChoices(choices).lists) return addTemplateSpace(c, template)
  // Without a list the fields are for all that is still to come, and the tasks are the owner's own.
  const ids = await createFields(c, template.fields, 'workspace', {})
  await createStarterTasks(c, template.lists[0]!, { personal_list: true, is_private: true }, ids)
}
