import { findTimes } from '#common/calendar/when/findTimes.ts'
import { type Found, takeOut, understood } from '#common/calendar/when/understood.ts'
import type { Day } from '#common/core/days.ts'
import type { Language } from '#common/core/text/language.ts'
import { shorten } from '#common/core/text/plainText.ts'
import { wordsOf } from '#common/core/words.ts'
import type { CaptureProposal } from '#common/tasks/capture/functions.ts'
import { DEFAULT_TASK_PRIORITY_FLAGS, describeTaskPriority } from '#common/tasks/priorities.ts'

// Finds the day, the priority and the list in what somebody has typed, in any of the languages and whichever the page speaks.
// A priority and a list can be said in few ways: these are all written down, and the text is searched for them word by word.

type Proposal = CaptureProposal['proposalJson']

interface Phrase {
  says: Partial<Proposal>
  /** Means something else in the middle of a sentence: "an urgent letter". */
  isLoose?: boolean
}
type Phrases = Map<string, Phrase>
type FoundPhrase = Phrase & Found

const languages: Language[] = ['en', 'fa', 'tr']

const MOST_LETTERS = 500
/** So many words a phrase has at most, with the name of a list in it. */
const longest = 12

const urgent = ['urgent', 'urgently', 'asap', 'فوری', 'acil', 'acilen']

const keyOf = (text: string) => wordsOf(text).join(' ')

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

/** Lists and priorities, at each word the longest that is known. */
function findPhrases(line: string, phrases: Phrases): FoundPhrase[] {
  const words = [...line.matchAll(/[\p{L}\p{M}\p{N}\u200c'’]+/gu)].map(({ 0: word, index }) => ({
    key: keyOf(word),
    from: index,
    to: index + word.length,
  }))
  const found: FoundPhrase[] = []
  for (let at = 0; at < words.length; at++)
    for (let count = Math.min(longest, words.length - at); count > 0; count--) {
      const said = words.slice(at, at + count)
      const phrase = phrases.get(said.map(({ key }) => key).join(' '))
      if (!phrase) continue
      found.push({ ...phrase, from: said[0]!.from, to: said.at(-1)!.to })
      at += count - 1
      break
    }
  return found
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
  const named = findPhrases(line, phrases)
  const isFree = ({ from, to }: Found) => !named.some(each => each.from < to && from < each.to)
  const times = findTimes(line, today).filter(isFree)

  const found = [...named, ...times].sort((one, other) => one.from - other.from)
  const counted = new Set<Found>(understood(line, found))
  const phrasesSaid = named.filter(phrase => counted.has(phrase))
  // It creates at once, and can not ask: where a time is unclear, all of them stay in the title.
  const said = times.filter(time => counted.has(time)).map(({ says }) => says)
  const isClear = said.every(({ isUnclear, repeats }) => !isUnclear && !repeats)
  const due = isClear ? times.find(time => counted.has(time) && time.says.day) : undefined
  // A task is due on a day. The hour stays where it stands.
  const taken: Found[] = [...phrasesSaid, ...(due && !due.says.clock ? [due] : [])]
  const title = takeOut(line, taken) || line.trim()
  const says: Partial<Proposal> = Object.assign({}, ...phrasesSaid.map(phrase => phrase.says))
  if (due) says.dueDate = due.says.day
  const isLong = title.length > MOST_LETTERS
  const description = (isLong ? text : rest.join('\n')).trim()
  return { title: isLong ? shorten(title, MOST_LETTERS) : title, ...says, ...(description && { description }) }
}
