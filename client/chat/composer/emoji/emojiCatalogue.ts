import { QUICK_REACTIONS } from '#client/chat/composer/emoji/quickReactions.ts'
import type { Language } from '#common/core/text/language.ts'
import { lineUp, lookFor, wordsOf } from '#common/core/words.ts'

export interface Emoji {
  /** The character itself. */
  emoji: string
  /** In the language of the interface. */
  name: string
  category: EmojiCategory
  /** Other names, also in English: people know those by heart. */
  terms: string
}

export type EmojiCategory =
  | 'smileys_people'
  | 'animals_nature'
  | 'food_drink'
  | 'activities'
  | 'travel_places'
  | 'objects'
  | 'symbols'
  | 'flags'

// A line for each category, and one for the names of each emoji in the same order: "thumbs up|good|yes".
const characters = () => import('./emojis.txt?raw')
const names: Record<Language, () => Promise<{ default: string }>> = {
  en: () => import('./names.en.txt?raw'),
  fa: () => import('./names.fa.txt?raw'),
  tr: () => import('./names.tr.txt?raw'),
}
const linesOf = ({ default: text }: { default: string }) => text.trimEnd().split('\n')

/** The symbols begin with the hearts, in all their colours. */
const HEARTS = 25
const heartTerms = 'heart hearts love قلب دل عشق'

async function load(language: Language): Promise<readonly Emoji[]> {
  const files = [characters(), names[language](), names.en()]
  const [categories = [], own = [], english = []] = (await Promise.all(files)).map(linesOf)
  const all = categories.flatMap(line => {
    const [category, ...emojis] = line.split(' ')
    return emojis.map((emoji, at) => ({ emoji, at, category: category as EmojiCategory }))
  })
  return all.map(({ emoji, category, at }, index) => ({
    emoji,
    category,
    name: own[index]!.split('|', 1)[0]!,
    terms: [own[index], english[index], category === 'symbols' && at < HEARTS && heartTerms].join(' '),
  }))
}

const catalogues = new Map<Language, Promise<readonly Emoji[]>>()

/** All emojis with their names in a language, in the order of their categories. Loaded when somebody first wants them. */
export function loadEmojiCatalogue(language: Language) {
  const known = catalogues.get(language)
  if (known) return known
  const loading = load(language)
  catalogues.set(language, loading)
  loading.catch(() => catalogues.delete(language)) // the next one who asks tries again
  return loading
}

const words = new WeakMap<Emoji, string[]>()

/**
 * Those with all these words in their names, or parts of them, however their letters are typed. First comes what most people
 * mean by them, then what is called so, the shortest name first.
 */
export function findEmojis(emojis: readonly Emoji[], search: string) {
  const isMeant = lookFor(search)
  const whole = lineUp(wordsOf(search))
  const found = emojis.flatMap(emoji => {
    const known = words.get(emoji) ?? wordsOf(emoji.terms)
    words.set(emoji, known)
    if (emoji.emoji !== search.trim() && !isMeant(known)) return []
    const name = wordsOf(emoji.name)
    const isUsual = QUICK_REACTIONS.includes(emoji.emoji) && lineUp(known).includes(whole)
    return { emoji, distance: isUsual ? 0 : lineUp(name).includes(whole) ? name.length : Infinity }
  })
  return found
    .toSorted((one, other) => (one.distance < other.distance ? -1 : +(one.distance > other.distance)))
    .map(({ emoji }) => emoji)
}

/** Light to dark. */
export const SKIN_TONES = ['', '1f3fb', '1f3fc', '1f3fd', '1f3fe', '1f3ff'] as const
export type SkinTone = (typeof SKIN_TONES)[number]

const family = /\u200d[👦👧]/u
/** Two people who hold hands: only they have a tone, and not what joins them. */
const skin = /(?!(?<=\u200d)🤝)(\p{Emoji_Modifier_Base})\ufe0f?/gu

export const hasSkinTones = (emoji: string) => /\p{Emoji_Modifier_Base}/u.test(emoji) && !family.test(emoji)

/** What has a tone has no sign any more that it is to be drawn as a picture. */
const withoutSkinTone = (emoji: string) =>
  emoji.replace(/(\p{Emoji_Modifier_Base})\p{Emoji_Modifier}/gu, (_, base: string) =>
    /\p{Emoji_Presentation}/u.test(base) ? base : `${base}\ufe0f`,
  )

/** An emoji as the person wants to see people, if it shows any, whichever tone it has. */
export function withSkinTone(emoji: string, tone: SkinTone) {
  const plain = withoutSkinTone(emoji)
  return tone && hasSkinTones(plain) ? plain.replace(skin, `$1${String.fromCodePoint(parseInt(tone, 16))}`) : plain
}
