import type { CrmTemplate, TemplateFamily } from '#client/crm/starters/shared/CrmTemplate.ts'
import { foldLetters } from '#common/core/words.ts'

/** Those of a family whose code, name or owner contains some words, in whichever language people know them. */
export function findTemplates(
  templates: readonly CrmTemplate[],
  { text, family }: { text: string; family: TemplateFamily | 'ALL' },
  ownerName: (template: CrmTemplate) => string,
) {
  const wanted = foldLetters(text.trim())
  return templates.filter(
    template =>
      (family === 'ALL' || template.id.startsWith(family)) &&
      foldLetters([template.id, ...template.name, ownerName(template)].join(' ')).includes(wanted),
  )
}
