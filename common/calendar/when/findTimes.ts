/*
 * Finds the phrases of a text that name a time, and gives each with what it says and where it
 * stands. When the module loads, `openTongue` turns each table of `tongues.ts` into readers: for
 * numbers, then clocks and dates, then whole phrases, each beside its function from `meanings`. A
 * reader gives back each value with the place after it, or an empty list where nothing fits, so
 * small readers combine into larger ones. `findTimes` then goes through the words, keeps the
 * longest phrase at each and goes on behind it.
 */
import { cutIntoWords, oneOf, phrase, type Reader, remembered, type Word } from '#common/calendar/when/grammar.ts'
import { type Clock, meanings, type Said, type Values } from '#common/calendar/when/meanings.ts'
import { type Tongue, tongues } from '#common/calendar/when/tongues.ts'
import type { Found } from '#common/calendar/when/understood.ts'
import type { Day } from '#common/core/days.ts'
import type { Language } from '#common/core/text/language.ts'

export interface FoundTime extends Found {
  says: Said
}

/** One word for itself, if it looks so. */
const reads =
  <Value>(pattern: RegExp, make: (...groups: string[]) => Value | undefined): Reader<Value> =>
  (words, at) => {
    const [whole, ...groups] = words[at]?.keys.map(key => pattern.exec(key)).find(Boolean) ?? []
    const value = whole === undefined ? undefined : make(...groups)
    return value === undefined ? [] : [[value, at + 1]]
  }

/** Whichever of these fits. */
const anyOf =
  <Value>(...readers: Reader<Value>[]): Reader<Value> =>
  (words, at) =>
    readers.flatMap(read => read(words, at))

const makeReader =
  <From, To>(read: Reader<From>, make: (value: From) => To | undefined): Reader<To> =>
  (words, at) =>
    read(words, at).flatMap(([value, to]): [To, number][] => {
      const made = make(value)
      return made === undefined ? [] : [[made, to]]
    })

/**
 * Both ends belong to it. Fractions fall out here, since `number` also reads "3.5": good as a
 * count, but not as an hour or a date.
 */
const within = (from: number, until: number) => (value: number) =>
  Number.isInteger(value) && value >= from && value <= until ? value : undefined

const toClock = (hour = '', minute = '0'): Clock | undefined => {
  // "3:30" may still be in the afternoon, while "03:30" and "15:30" can not.
  const clock = { hour: Number(hour), minute: Number(minute), isExact: hour.startsWith('0') || Number(hour) > 12 }
  return clock.hour < 24 && clock.minute < 60 ? clock : undefined
}

/**
 * Minutes to add to the full hour: "quarter to 5" gives 300 - 15 = 285, so 4:45. The order counts,
 * since `time` tries these names in turn: «بیست و سه» is the hour 23 before it is 20:03, and of
 * two equally long readings the first stays.
 */
const minutesOf: Record<string, (count: number) => number> = {
  hour: () => 0,
  full: () => 0,
  half: () => 30,
  quarterPast: () => 15,
  quarterTo: () => -15,
  past: count => count,
  to: count => -count,
}

/** Only those whose last word ends so. */
const endingWith =
  (read: Reader<Clock>, pattern: RegExp): Reader<Clock> =>
  (words, at) =>
    read(words, at).filter(([, to]) => pattern.test(words[to - 1]!.keys[0]!))

const startOf = ({ from }: Word) => from

function openTongue(language: Language, tongue: Tongue) {
  const listed = (phrases: readonly string[] = []) =>
    oneOf(phrases.flatMap((names, at) => names.split('|').map(name => [name, at] as const)))
  const ones = oneOf(tongue.numbers.split(' ').map((word, at) => [word, at + 1] as const))
  const tens = oneOf(tongue.tens.split(' ').map((word, at) => [word, (at + 1) * 10] as const))
  const and = oneOf([[tongue.and ?? '', true]])
  // Only ones below 10 may follow: "twenty five" is 25, "twenty eleven" is nothing. Where the
  // language has an `and`, it must stand in between; if it is missing, Infinity points past the
  // last word and nothing is read.
  const both: Reader<number> = (words, at) =>
    tens(words, at).flatMap(([ten, to]) =>
      ones(words, tongue.and ? (and(words, to)[0]?.[1] ?? Infinity) : to).flatMap(([one, end]): [number, number][] =>
        one < 10 ? [[ten + one, end]] : [],
      ),
    )
  const number = remembered(anyOf(reads(/^(\d{1,3}(?:\.\d)?)$/, Number), ones, tens, both))
  // 24 passes here though `toClock` refuses it: "at 24" keeps the hour 24, and `readWhen` makes
  // 00:00 of the next day from it if no other day is named.
  const hour = makeReader(number, within(0, 24))

  const endings = oneOf(tongue.ordinal.map(ending => [ending, true]))
  const ordinal: Reader<number> = (words, at) => {
    // "5th" are two words here, and «پنجم» is one.
    const apart = number(words, at).flatMap(([value, to]): [number, number][] => {
      const isJoined = !!words[to] && startOf(words[to]) - words[to - 1]!.to <= 1
      return isJoined && endings(words, to).length ? [[value, to + 1]] : []
    })
    // Takes the ending off each of up to three words, to read them as a number again. They go into
    // new lists, because `remembered` keeps its answers by list and place.
    const shortened = words.slice(at, at + 3).map(word => ({
      ...word,
      keys: word.keys.flatMap(key =>
        tongue.ordinal.flatMap(end => (key.endsWith(end) ? key.slice(0, -end.length) : [])),
      ),
    }))
    // The number must reach the shortened word: «بیست و پنجم» is 25, and would otherwise also give
    // 20 from its first word.
    const joined = [0, 1, 2].flatMap(last =>
      shortened[last]?.keys.length
        ? number([...words.slice(at, at + last), shortened[last]], 0).flatMap(([value, to]): [number, number][] =>
            to === last + 1 ? [[value, at + to]] : [],
          )
        : [],
    )
    return [...apart, ...joined]
  }

  const colon = reads(/^(\d\d?):(\d\d)(?:'|$)/, toClock)
  const count = remembered(anyOf(number, oneOf(Object.entries(tongue.otherNumbers))))
  const spoken = (names: string[]) =>
    anyOf(
      ...names.flatMap(name =>
        (tongue.clock[name] ?? []).map(text =>
          makeReader(phrase<{ hour: number; count: number }>(text, { hour, count }), ({ hour = 0, count = 0 }) => {
            const minutes = hour * 60 + minutesOf[name]!(count)
            // "70 past 5" is no time, and neither is a quarter to 0, which would be -15.
            return minutes < 0 || Math.abs(minutes - hour * 60) > 59
              ? undefined
              : { hour: Math.floor(minutes / 60), minute: minutes % 60, isExact: hour > 12 || hour === 0 }
          }),
        ),
      ),
    )
  const time = anyOf(colon, reads(/^(\d\d?)\.(\d\d)(?:'|$)/, toClock), spoken(Object.keys(minutesOf)))
  // `time` also takes a lone "5", so a phrase needs other words beside {time}, while {colon} and
  // {spoken} can stand alone.
  const values: { [Name in keyof Values]?: Reader } = {
    time,
    colon,
    spoken: spoken(['full', 'half', 'quarterPast', 'quarterTo']),
    timeAt: endingWith(time, /[dt][ae]$/),
    timeFrom: endingWith(time, /[dt][ae]n$/),
    number,
    count,
    ordinal: makeReader(ordinal, within(1, 31)),
    date: makeReader(anyOf(number, ordinal), within(1, 31)),
    year: reads(/^(1[34]\d\d|20\d\d)$/, Number),
    written: reads(/^(?!24\/7$)(\d{1,4}\/\d\d?(?:\/\d{1,4})?|\d\d?\.\d\d?\.\d{2,4})(?:'|$)/, text => text),
  }
  for (const name of [
    'part',
    'half',
    'near',
    'unit',
    'weekday',
    'shortWeekday',
    'everyWeekday',
    'month',
    'otherMonth',
  ] as const)
    values[name] = listed(tongue[name])

  // Must come before `phrase` is called below, which picks its readers at once; only then do the
  // phrases share their answers.
  for (const [name, read] of Object.entries(values)) values[name as keyof Values] = remembered(read)

  const phrases = Object.entries(tongue.says).flatMap(([name, texts]) =>
    texts.map(text => ({ mean: meanings[name]!, read: phrase<Values>(text, values) })),
  )
  const [before, after] = [tongue.before, tongue.after].map(words =>
    oneOf(words.split(' ').map(word => [word, true] as const)),
  )
  return { language, endings: tongue.endings, phrases, before: before!, after: after! }
}

const all = (Object.keys(tongues) as Language[]).map(language => openTongue(language, tongues[language]))

/** Nobody names a time in a longer sentence, and looking through it would keep others waiting. */
export const MOST_LETTERS = 2000

/** All that names a time in a text, in whichever language: at each word the longest that can be read. */
export function findTimes(text: string, today: Day): FoundTime[] {
  if (text.length > MOST_LETTERS) return []
  const isPersian = /\p{Script=Arabic}/u.test(text)
  // Persian is tried only where there are Arabic letters, and then first, so that it wins over an
  // equally long phrase of another language.
  const spoken = all
    .filter(({ language }) => isPersian || language !== 'fa')
    .sort((one, other) => Number(other.language === 'fa') - Number(one.language === 'fa'))
    .map(tongue => ({ ...tongue, words: cutIntoWords(text, tongue.endings) }))
  const found: FoundTime[] = []
  // The languages differ only in the shortened keys, so a place means the same word in each list.
  const [{ words }] = spoken as [(typeof spoken)[0]]
  for (let at = 0, done = 0; at < words.length; at++) {
    let best: { says: Said; to: number; tongue: (typeof spoken)[0] } | undefined
    for (const tongue of spoken)
      for (const { read, mean } of tongue.phrases)
        for (const [values, to] of read(tongue.words, at)) {
          if (to <= (best?.to ?? at)) continue
          // A meaning may refuse what fits, as `lasting` does with "for 3 days"; then the best so
          // far stays.
          const says = mean(values as Values, { today, language: tongue.language })
          if (says) best = { says, to, tongue }
        }
    const before = found.at(-1)
    const { day, part, repeats, clock } = before?.says ?? {}
    // Morning is 0, so `part` has to be compared with undefined.
    if (!best && (day || part !== undefined || repeats) && !clock && done === at) {
      // "Tomorrow 5" ends with an hour, and "tomorrow 5 people come" can not be told from it.
      const hour = /^([1-9]|1\d|2[0-3])(?:ish)?$/.exec(words[at]!.keys[0]!)?.[1]
      const says: Said = at === words.length - 1 ? { clock: toClock(hour) } : { isUnclear: true }
      if (hour) found.push({ from: words[at]!.from, to: words[at]!.to, says, needsCompany: true })
    }
    if (!best) continue
    const { says, tongue } = best
    let [from, to] = [at, best.to]
    // Not back beyond `done`, or two finds would share a word.
    while (from > done && tongue.before(tongue.words, from - 1).length) from--
    while (tongue.after(tongue.words, to).length) to++
    // "on Monday" spans two words where the phrase itself took one, so it is no longer loose.
    const isIntroduced = to - from > best.to - at
    found.push({
      from: words[from]!.from,
      to: words[to - 1]!.to,
      says,
      isLoose: says.isLoose === 'always' || (!!says.isLoose && !isIntroduced),
      needsCompany: says.needsCompany && !isIntroduced,
    })
    done = to
    at = to - 1
  }
  return found
}
