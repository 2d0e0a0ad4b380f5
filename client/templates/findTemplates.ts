import { describeTemplate, isListTemplate } from '#client/templates/templateKinds.ts'
import { foldText, rateMatch } from '#client/ui/command/searchText.ts'
import type { Language } from '#common/core/text/language.ts'
import type { TemplateItem } from '#common/templates/catalogue.ts'

/** All by which somebody may look for a template. What is in a space is found through its lists. */
const textsOf = (item: TemplateItem, language: Language): (string | undefined)[] => [
  item.name,
  item.group,
  item.description,
  describeTemplate(item, language),
  item.example?.text,
  ...item.tasks,
  ...(item.aliases ?? []),
  ...item.fields.map(({ label }) => label),
  ...(isListTemplate(item) ? item.examples.map(({ text }) => text) : []),
  ...item.lists.flatMap(list => textsOf(list, language)),
]

interface Wanted {
  /** What somebody has typed. */
  search: string
  /** A kind of work, if only that is wanted. */
  group?: string
}

/** The templates of which some text holds all the words. */
export function findTemplates(items: readonly TemplateItem[], { search, group }: Wanted, language: Language) {
  const wanted = foldText(search)
  return items.filter(item => {
    if (group && (item.group ?? item.name) !== group) return false // a space is called after its kind of work
    return !wanted || rateMatch(foldText(textsOf(item, language).join('\n')), wanted) > 0
  })
}

/** What people have saved comes first, and then one of each kind of work: the first few show how different they are. */
export function mixTemplates(items: readonly TemplateItem[]) {
  const isFirst = (item: TemplateItem, at: number) =>
    !!item.savedId || items.findIndex(({ group, savedId }) => !savedId && group === item.group) === at
  const first = items.filter(isFirst)
  return [...first, ...items.filter(item => !first.includes(item))]
}
