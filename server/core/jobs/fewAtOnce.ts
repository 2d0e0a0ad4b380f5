/** Does no more than so many things at the same time: the others wait, and go on in the order in which they came. */
export function fewAtOnce(most: number) {
  const waiting: (() => void)[] = []
  let free = most
  return async <Result>(work: () => Promise<Result>) => {
    if (free) free--
    else await new Promise<void>(resolve => waiting.push(resolve))
    try {
      return await work()
    } finally {
      const next = waiting.shift()
      if (next) next()
      else free++
    }
  }
}

/** The same for each of many by itself, such as each person. */
export function fewForEach(most: number) {
  const lines = new Map<string, { inTurn: ReturnType<typeof fewAtOnce>; length: number }>()
  return async <Result>(key: string, work: () => Promise<Result>) => {
    const line = lines.get(key) ?? { inTurn: fewAtOnce(most), length: 0 }
    lines.set(key, line)
    line.length++
    try {
      return await line.inTurn(work)
    } finally {
      if (!--line.length) lines.delete(key)
    }
  }
}

interface Person {
  waiting: { begin: () => void; group: string }[]
  working: number
  /** How many milliseconds their work has taken lately, less the times at which what goes on now has begun. */
  took: number
  /** How many of these were spent on what has kept a place for long. */
  tookLong: number
  /** Nothing of theirs has ended yet. */
  isNew: boolean
}
const QUARTER_HOUR_MS = 900_000
const LONG_MS = 1000
/** Whoever has spent more than this on what takes long will do so again. */
const MOST_LONG_MS = 15_000

/**
 * So many in all, and of each person only some of these. Of those who wait, the one whose work has taken the least time lately comes next:
 * whoever asks for much, or for what takes long, keeps nobody else waiting. While the first work of people takes long, those who are new
 * come after whoever is known to be quick: anybody can have many new accounts.
 *
 * Where that may go on for long, the last places are `kept` for those who have nothing else going on, and whose work has been quick lately:
 * they come in at once, whatever a few others do. Nor do those of one `group` ever take all places.
 */
export function fewOfEach(most: number, mostOfOne = 2, { kept = 0, mostOfGroup = most } = {}) {
  const people = new Map<string, Person>()
  const inLine = new Set<Person>()
  const groups = new Map<string, number>()
  let free = most
  let start = performance.now()
  /**
   * What counts as taken by whoever is new: half of what the first work of somebody else took, and less with each whose was quick. Where places
   * are kept, they come in there.
   */
  let newTook = 0

  function forget(now: number) {
    start = now
    for (const [key, person] of people) {
      if (!person.working && !person.waiting.length && !person.took) people.delete(key)
      person.took = -now * person.working
      person.tookLong = 0
    }
  }

  function beginNext() {
    const now = performance.now()
    if (now - start >= QUARTER_HOUR_MS) forget(now)
    const timeOf = ({ took, working, isNew }: Person) => took + now * working + (isNew ? newTook : 0)
    const mayBegin = (person: Person) =>
      person.working < mostOfOne &&
      free > (person.working || person.tookLong > MOST_LONG_MS ? kept : 0) &&
      (groups.get(person.waiting[0]!.group) ?? 0) < mostOfGroup
    let next: Person | undefined
    for (const person of inLine) if (mayBegin(person) && (!next || timeOf(person) < timeOf(next))) next = person
    if (!next) return
    const { begin, group } = next.waiting.shift()!
    if (!next.waiting.length) inLine.delete(next)
    groups.set(group, (groups.get(group) ?? 0) + 1)
    free--
    next.working++
    next.took -= now
    begin()
    beginNext() // whoever has ended something may go on beside somebody else, for whom there was no place before
  }

  return async <Result>(key: string, work: () => Promise<Result>, group = key) => {
    const person = people.get(key) ?? { waiting: [], working: 0, took: 0, tookLong: 0, isNew: true }
    people.set(key, person)
    await new Promise<void>(begin => {
      person.waiting.push({ begin, group })
      inLine.add(person)
      beginNext()
    })
    const begun = performance.now()
    try {
      return await work()
    } finally {
      const now = performance.now()
      const rest = groups.get(group)! - 1
      if (rest) groups.set(group, rest)
      else groups.delete(group)
      free++
      person.working--
      person.took += now
      const long = now - begun > LONG_MS ? now - begun : 0
      person.tookLong += long
      if (person.isNew && !kept) newTook = Math.max(newTook * 0.9, long / 2)
      person.isNew = false
      beginNext()
    }
  }
}
