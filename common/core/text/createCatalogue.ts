import { type Copy, fillSlots } from '#common/core/text/createText.ts'

type Translations = readonly [persian: string, turkish: string]

const slot = /\{(\d)\}/g
const escape = (text: string) => text.replace(/[\\^$.*+?()[\]|{}]/g, '\\$&')

/** A sentence with its values in place, as errors hold it: "A file can have up to 50 MB." */
function matcherOf([template, translations]: [string, Translations]) {
  const slots = [...template.matchAll(slot)].map(([, index]) => index!)
  const sentence = new RegExp(
    `^${template
      .split(slot)
      .map((part, at) => (at % 2 ? '(.+)' : escape(part)))
      .join('')}$`,
    's',
  )
  return (text: string): Translations | undefined => {
    const found = sentence.exec(text)
    if (!found) return
    const values: string[] = []
    slots.forEach((slot, at) => (values[Number(slot)] = found[at + 1]!))
    return [fillSlots(translations[0], values, 'fa'), fillSlots(translations[1], values, 'tr')]
  }
}

/** Finds what English texts say in Persian and Turkish, wherever they come from. */
export function createCatalogue() {
  const known = new Map<string, Translations>()
  let sentences: ReturnType<typeof matcherOf>[] | undefined

  return {
    add(copy: Copy) {
      for (const [english, [persian, turkish, meaning]] of Object.entries(copy))
        if (!meaning || !known.has(english)) known.set(english, [persian, turkish])
      sentences = undefined
    },
    find: (english: string) => known.get(english),
    /** Only whole sentences: "{0} tasks" would be found in too many texts. */
    findFilled: (text: string) => {
      const exact = known.get(text)
      if (exact) return exact
      sentences ??= [...known].filter(([english]) => /\{\d\}.*[.!?]$/s.test(english)).map(matcherOf)
      for (const translate of sentences) {
        const translations = translate(text)
        if (translations) return translations
      }
    },
  }
}
