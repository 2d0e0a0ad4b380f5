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
  waiting: (() => void)[]
  working: number
  /** How many milliseconds their work has taken lately, less the times at which what goes on now has begun. */
  took: number
}
const QUARTER_HOUR_MS = 900_000

/**
 * So many in all, and of each person only some of these. Of those who wait, the one whose work has taken the least time lately comes next:
 * whoever asks for much, or for what takes long, keeps nobody else waiting.
 */
export function fewOfEach(most: number, mostOfOne = 2) {
  const people = new Map<string, Person>()
  let free = most
  let start = performance.now()

  function forget(now: number) {
    start = now
    for (const [key, person] of people) {
      person.took = -now * person.working
      if (!person.working && !person.waiting.length) people.delete(key)
    }
  }

  function beginNext() {
    const now = performance.now()
    if (now - start >= QUARTER_HOUR_MS) forget(now)
    if (!free) return
    const timeOf = ({ took, working }: Person) => took + now * working
    let next: Person | undefined
    for (const person of people.values())
      if (person.waiting.length && person.working < mostOfOne && (!next || timeOf(person) < timeOf(next))) next = person
    if (!next) return
    free--
    next.working++
    next.took -= now
    next.waiting.shift()!()
  }

  return async <Result>(key: string, work: () => Promise<Result>) => {
    const person = people.get(key) ?? { waiting: [], working: 0, took: 0 }
    people.set(key, person)
    await new Promise<void>(resolve => {
      person.waiting.push(resolve)
      beginNext()
    })
    try {
      return await work()
    } finally {
      free++
      person.working--
      person.took += performance.now()
      beginNext()
    }
  }
}
