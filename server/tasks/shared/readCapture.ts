import { addDays, type Day } from '#common/core/days.ts'
import { formatDate } from '#common/core/text/dates.ts'
import type { Language } from '#common/core/text/language.ts'
import { shorten } from '#common/core/text/plainText.ts'
import { wordsOf } from '#common/core/words.ts'
import type { CaptureProposal } from '#common/tasks/capture/functions.ts'
import { DEFAULT_TASK_PRIORITY_FLAGS, describeTaskPriority } from '#common/tasks/priorities.ts'

// Finds the day, the priority and the list in what somebody has typed, in any of the languages and whichever the page speaks.
// Each can be said in many ways: these are all written down, and the text is searched for them word by word.

type Proposal = CaptureProposal['proposalJson']

interface Phrase {
  says: Partial<Proposal>
  /** Means something else in the middle of a sentence: "an urgent letter", "the Monday meeting". */
  isLoose?: boolean
}
type Phrases = Map<string, Phrase>

const languages: Language[] = ['en', 'fa', 'tr']

/** What may stand before a day, and belongs to it. */
const before = ['by', 'on', 'until', 'till', 'before', 'for', 'due', 'this', 'تا', 'برای', 'در', 'روز']
/** The same after it. */
const after = ['kadar', 'icin', 'gunu', 'gunune']
const MOST_LETTERS = 500
/** So many words a phrase has at most, with the name of a list in it. */
const longest = 12

const near: [days: number, ...phrases: string[]][] = [
  [0, 'today', 'tonight', 'امروز', 'امشب', 'bugün', 'bugüne', 'bu akşam'],
  [1, 'tomorrow', 'فردا', 'yarın', 'yarına'],
  [2, 'the day after tomorrow', 'day after tomorrow', 'پس‌فردا', 'پس فردا', 'öbür gün', 'ertesi gün'],
]
const numbers = [
  ['1', 'a', 'one', 'یک', 'bir'],
  ['2', 'two', 'دو', 'iki'],
  ['3', 'three', 'سه', 'üç'],
]
const urgent = ['urgent', 'urgently', 'asap', 'فوری', 'acil', 'acilen']

/** "cumaya kadar" and "pazara kadar", and some write "پنج شنبه" in two words. */
const otherForms = (weekday: string) => [
  ...['ya', 'ye', 'a'].map(ending => weekday + ending),
  weekday.replace(/(?<=.)شنبه$/, ' شنبه'),
]

const keyOf = (text: string) => wordsOf(text).join(' ')

function addDayPhrases(phrases: Phrases, today: Day) {
  const add = (day: Day, texts: string[], isLoose = false) => {
    // The nearest day that is called so.
    for (const text of texts)
      if (!phrases.has(keyOf(text))) phrases.set(keyOf(text), { says: { dueDate: day }, isLoose })
  }
  for (const [days, ...texts] of near) add(addDays(today, days), texts)
  for (let days = 1; days <= 60; days++)
    for (const number of numbers[days - 1] ?? [String(days)]) {
      const [later, weeks] = [addDays(today, days), addDays(today, days * 7)]
      add(later, [
        `in ${number} day`,
        `in ${number} days`,
        `${number} روز دیگر`,
        `${number} روز بعد`,
        `${number} gün sonra`,
      ])
      if (days <= 12)
        add(weeks, [`in ${number} week`, `in ${number} weeks`, `${number} هفته دیگر`, `${number} hafta sonra`])
    }
  const weekBegins = (weekday: number) => addDays(today, ((weekday - new Date(today).getUTCDay() + 6) % 7) + 1)
  add(weekBegins(1), ['next week', 'gelecek hafta', 'haftaya', 'önümüzdeki hafta'])
  add(weekBegins(6), ['هفته آینده', 'هفته بعد'])
  for (let days = 0; days < 7; days++) {
    const day = addDays(weekBegins(1), days)
    add(day, [`next ${formatDate(day, 'en', { weekday: 'long' })}`])
  }

  for (let days = 0; days < 366; days++) {
    const day = addDays(today, days)
    add(day, [day])
    for (const language of languages) {
      const [number, month] = (['day', 'month'] as const).map(part =>
        formatDate(day, language, { [part]: part === 'day' ? 'numeric' : 'long' }),
      )
      add(day, [`${number} ${month}`, ...(language === 'en' ? [`${month} ${number}`] : [])])
      const weekday = formatDate(day, language, { weekday: 'long' })
      if (days > 0 && days <= 7) add(day, [weekday, ...otherForms(weekday)], true)
    }
  }
}

function addPriorityPhrases(phrases: Phrases) {
  for (const { value: priority } of DEFAULT_TASK_PRIORITY_FLAGS) {
    const [en, fa, tr] = languages.map(language => describeTaskPriority(priority, language).label)
    const inEnglish = [`${en} priority`, `with ${en} priority`, `priority ${en}`]
    const inPersian = [`اولویت ${fa}`, `با اولویت ${fa}`]
    const inTurkish = [`${tr} öncelik`, `${tr} öncelikli`, `${tr} öncelikle`]
    for (const text of [...inEnglish, ...inPersian, ...inTurkish]) phrases.set(keyOf(text), { says: { priority } })
  }
  for (const text of urgent) phrases.set(keyOf(text), { says: { priority: 'urgent' }, isLoose: true })
}

/** Two lists of one name say nothing. */
function addListPhrases(phrases: Phrases, line: string, lists: readonly { id: string; name: string }[]) {
  const said = ` ${keyOf(line)} `
  const named = lists.filter(({ name }) => keyOf(name) && said.includes(` ${keyOf(name)} `))
  for (const { id, name } of named) {
    if (named.some(other => other.id !== id && keyOf(other.name) === keyOf(name))) continue
    const inEnglish = [`in ${name}`, `in the ${name} list`, `in list ${name}`, `to ${name}`, `to the ${name} list`]
    const inPersian = [`در ${name}`, `در لیست ${name}`, `به لیست ${name}`]
    const inTurkish = [`${name} listesine`, `${name} listesinde`]
    for (const text of [...inEnglish, ...inPersian, ...inTurkish])
      phrases.set(keyOf(text), { says: { listId: id }, isLoose: true })
  }
}

interface Found extends Phrase {
  from: number
  to: number
}

/** The first line becomes the title, without what is understood of it. All others describe the task, and whatever is too long. */
export function readCapture(
  text: string,
  { today, lists }: { today: Day; lists: readonly { id: string; name: string }[] },
): Proposal {
  const [line = '', ...rest] = text.trim().split('\n')
  const phrases: Phrases = new Map()
  addListPhrases(phrases, line, lists)
  addPriorityPhrases(phrases)
  addDayPhrases(phrases, today)

  const words = [...line.matchAll(/[\p{L}\p{M}\p{N}\u200c'’]+/gu)].map(({ 0: word, index }) => ({
    key: keyOf(word),
    from: index,
    to: index + word.length,
  }))
  const found: Found[] = []
  for (let at = 0; at < words.length; at++)
    for (let count = Math.min(longest, words.length - at); count > 0; count--) {
      const phrase = phrases.get(
        words
          .slice(at, at + count)
          .map(({ key }) => key)
          .join(' '),
      )
      if (!phrase) continue
      const isDay = !!phrase.says.dueDate
      let [from, to] = [at, at + count]
      while (isDay && from > (found.at(-1)?.to ?? 0) && before.includes(words[from - 1]!.key)) from--
      while (isDay && after.includes(words[to]?.key ?? '')) to++
      found.push({ ...phrase, isLoose: phrase.isLoose && to - from === count, from, to })
      at = to - 1
      break
    }

  // From the ends inwards: "Call Ben tomorrow urgent" ends with two of them.
  const isFound = (at: number) => found.some(({ from, to }) => from <= at && at < to)
  const first = words.findIndex((_, at) => !isFound(at))
  const last = words.findLastIndex((_, at) => !isFound(at))
  const understood = found.filter(({ isLoose, from }) => !isLoose || from < first || from > last)

  const says: Partial<Proposal> = Object.assign({}, ...understood.map(each => each.says))
  let title = line
  for (const { from, to } of understood.toReversed())
    title = `${title.slice(0, words[from]!.from)} ${title.slice(words[to - 1]!.to)}`
  title = title
    .replace(/\s+/g, ' ')
    .replace(/ (?=[,.;:!?،؛؟])/g, '')
    .replace(/^[\s,;:،؛-]+|(?<![\s,;:،؛-])[\s,;:،؛-]+$/g, '')
  title ||= line.trim()
  const isLong = title.length > MOST_LETTERS
  const description = (isLong ? text : rest.join('\n')).trim()
  return { title: isLong ? shorten(title, MOST_LETTERS) : title, ...says, ...(description && { description }) }
}
