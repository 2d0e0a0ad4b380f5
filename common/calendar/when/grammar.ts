import { foldLetters } from '#common/core/words.ts'

// Reads phrases such as 'at|@ {time} {part}?' word by word. "|" stands between words of which one is said, "_" joins some into
// one, "?" means that it may be missing, and in braces stands a value that somebody else reads.

export interface Word {
  /** The word as it is looked up, and what else it may be without its ending. */
  keys: string[]
  from: number
  to: number
}

/** What stands at a word: each way to read it, with the word after it. */
export type Reader<Value = unknown> = (words: readonly Word[], at: number) => [value: Value, to: number][]

const wordPattern =
  /(?<!\p{L})[ap]\.m\.?|\p{Nd}+(?:[:./]\p{Nd}+)*(?:['’]\p{L}+)?|\p{L}[\p{L}\p{M}\u200c]*(?:['’]\p{L}+)?|[-–@](?=\s?\p{Nd})/giu
const isoDay = /(?<!\p{Nd})(\p{Nd}{4})-(\p{Nd}\p{Nd})-(?=\p{Nd}\p{Nd}(?!\p{Nd}))/gu

export function cutIntoWords(text: string, endings: readonly string[]): Word[] {
  return [...text.replace(isoDay, '$1/$2/').matchAll(wordPattern)].map(({ 0: word, index }) => {
    const key = foldLetters(word).replace('–', '-').replace('’', "'")
    const shorter = endings.flatMap(ending => {
      if (ending === "'") return key.includes(ending) ? key.slice(0, key.indexOf(ending)) : []
      return key.endsWith(ending) ? key.slice(0, -ending.length) : []
    })
    return { keys: [key, ...shorter], from: index, to: index + word.length }
  })
}

/** Reads one of these phrases, each of which stands for its value. */
export function oneOf<Value>(phrases: Iterable<readonly [phrase: string, value: Value]>): Reader<Value> {
  const values = new Map<string, Value>()
  for (const [phrase, value] of phrases) values.set(foldLetters(phrase).replaceAll('_', ' '), value)
  const lengths = [...new Set([...values.keys()].map(phrase => phrase.split(' ').length))]
  const starts = new Set([...values.keys()].map(phrase => phrase.split(' ')[0]!))
  return (words, at) =>
    words[at]?.keys.some(key => starts.has(key))
      ? lengths.flatMap(length => {
          const last = words[at + length - 1]
          const start = words.slice(at, at + length - 1).map(({ keys }) => `${keys[0]} `)
          const found = last?.keys.map(key => start.join('') + key).find(phrase => values.has(phrase))
          return found === undefined ? [] : [[values.get(found)!, at + length]]
        })
      : []
}

/** Looks once at each word of a text, however many phrases ask for it. */
export function remembered<Value>(read: Reader<Value>): Reader<Value> {
  const known = new WeakMap<readonly Word[], Map<number, ReturnType<Reader<Value>>>>()
  return (words, at) => {
    let answers = known.get(words)
    if (!answers) known.set(words, (answers = new Map()))
    let answer = answers.get(at)
    if (!answer) answers.set(at, (answer = read(words, at)))
    return answer
  }
}

interface Part {
  name?: string
  read: Reader
  isOptional: boolean
}

/** Reads a whole phrase. Its values come by their names: a second {time} is called {time2}. */
export function phrase<Values extends object>(
  text: string,
  values: { [Name in string]?: Reader },
): Reader<Partial<Values>> {
  const parts = text.split(' ').map((part): Part => {
    const isOptional = part.endsWith('?')
    const bare = isOptional ? part.slice(0, -1) : part
    const name = /^\{(\w+)\}$/.exec(bare)?.[1]
    const read = name ? values[name.replace(/\d$/, '')] : oneOf(bare.split('|').map(word => [word, true]))
    if (!read) throw new Error(`Nobody reads "${part}" of "${text}".`)
    return { name, read, isOptional }
  })
  const readFrom = (words: readonly Word[], at: number, next: number): [Partial<Values>, number][] => {
    const part = parts[next]
    if (!part) return [[{}, at]]
    const said = part
      .read(words, at)
      .flatMap(([value, to]) =>
        readFrom(words, to, next + 1).map(([others, end]): [Partial<Values>, number] => [
          part.name ? { ...others, [part.name]: value } : others,
          end,
        ]),
      )
    return part.isOptional ? [...said, ...readFrom(words, at, next + 1)] : said
  }
  return (words, at) => readFrom(words, at, 0)
}
