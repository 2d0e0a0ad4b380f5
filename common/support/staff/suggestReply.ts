import type { RecordOf } from '#common/core/records.ts'
import type { Language } from '#common/core/text/language.ts'
import { wordsOf } from '#common/core/words.ts'
import type { SupportReplyTemplate } from '#common/support/settings.ts'

/** Shorter ones stand in every text. */
const shortest = 4

const longWords = (text: string) => new Set(wordsOf(text).filter(word => word.length >= shortest))

/** How many words two texts have in common. */
const likeness = (asked: ReadonlySet<string>, text: string) =>
  [...longWords(text)].filter(word => asked.has(word)).length

function closest<Item>(items: readonly Item[], scoreOf: (item: Item) => number, least: number) {
  const scored = items.map(item => ({ item, score: scoreOf(item) })).filter(({ score }) => score >= least)
  return scored.toSorted((one, other) => other.score - one.score)[0]?.item
}

interface Known {
  templates: readonly SupportReplyTemplate[]
  /** What customers may read about: the one to which the case is linked, or else all that last. */
  incidents: readonly Pick<RecordOf<'ServiceIncident'>, 'id' | 'title' | 'text'>[]
  isLinked: boolean
}

/** Puts an answer together from what staff have written before. It says nothing that nobody has written. */
export function suggestReply(question: string, category: string, language: Language, known: Known) {
  const asked = longWords(question)
  const template = closest(
    known.templates.filter(each => each.language === language && ['', category].includes(each.category)),
    ({ name, body }) => likeness(asked, `${name} ${body}`),
    1,
  )
  const incident = closest(
    known.incidents.filter(({ text }) => text),
    ({ title, text }) => likeness(asked, `${title} ${text}`),
    known.isLinked ? 0 : 2,
  )
  return { reply: [template?.body, incident?.text].filter(Boolean).join('\n\n'), template, incident }
}
