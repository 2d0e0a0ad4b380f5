import { catalogueItems, type TemplateItem } from '#common/templates/catalogue.ts'
import { normalizeOnboardingChoices, type OnboardingChoices } from '#common/templates/onboardingChoices.ts'
import type { Changing } from '#server/core/feature.ts'
import { createFields, createStarterTasks, fillSpace } from '#server/templates/shared/fillFromTemplate.ts'

/** How many tasks show somebody around who begins without a template. */
const EXAMPLES = 2

/** Gives a new workspace a space with all that its template has. */
export async function addTemplateSpace(c: Changing, template: TemplateItem) {
  const { name, icon, color } = template
  await fillSpace(c, await c.create('Space', { name, icon, color }), template)
}

/** Gives a new workspace what its owner has asked for, and nothing else. */
export async function setUpWorkspace(c: Changing, choices: OnboardingChoices) {
  const chosen = normalizeOnboardingChoices(choices)
  const template = catalogueItems('workspace', choices.language).find(({ id }) => id === choices.templateId)!
  const fields = chosen.fields ? template.fields : []
  const [first, ...others] = template.lists.map(list => ({ ...list, fields, tasks: [] as string[] }))
  const examples = { ...first!, tasks: chosen.tasks ? template.tasks.slice(0, EXAMPLES) : [] }
  if (chosen.lists) return addTemplateSpace(c, { ...template, fields, lists: [examples, ...others] })
  // Without a list the fields are for all that is still to come, and the tasks are the owner's own.
  const ids = await createFields(c, fields, 'workspace', {})
  await createStarterTasks(c, examples, { personal_list: true, is_private: true }, ids)
}
