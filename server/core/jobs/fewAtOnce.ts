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

/** So many in all, and of each person only some of these: whoever asks for much keeps nobody else waiting. */
export function fewOfEach(most: number, mostOfOne = 2) {
  const [inLine, inTurn] = [fewAtOnce(most), fewForEach(mostOfOne)]
  return <Result>(key: string, work: () => Promise<Result>) => inTurn(key, () => inLine(work))
}
