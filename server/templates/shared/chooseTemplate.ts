import { z } from 'zod'
import { languages } from '#common/core/text/language.ts'
import { catalogueItems, type ListTemplate, type TemplateItem } from '#common/templates/catalogue.ts'
import type { TemplateChoice } from '#common/templates/functions.ts'
import { wrongInput } from '#server/core/errors.ts'
import type { Shape } from '#server/core/records/rules.ts'

/** How somebody says from which template they want something filled. */
export const templateChoice: Shape<TemplateChoice> = {
  creation_template_id: z
    .string()
    .min(1)
    .max(100)
    .meta({ examples: ['software'] }),
  setup_language: z.enum(languages),
}

interface ItemOf {
  workspace: TemplateItem
  space: TemplateItem
  list: ListTemplate
  form: TemplateItem
}

export function findTemplate<K extends keyof ItemOf>(kind: K, choice: TemplateChoice) {
  const found = catalogueItems(kind, choice.setup_language).find(({ id }) => id === choice.creation_template_id)
  if (!found) throw wrongInput('There is no such template.')
  return found as ItemOf[K]
}
