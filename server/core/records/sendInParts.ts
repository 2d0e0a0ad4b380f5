import { Readable } from 'node:stream'
import { setImmediate as pause } from 'node:timers/promises'

/** So many letters of records are read and sent in one go. Ten thousand tasks have fewer. */
export const MOST_AT_ONCE = 15_000_000

/** Of a longer list so many letters are written before others have their turn. */
const MOST_WRITTEN = 1_000_000

/** A record that has not been read yet, and how long it is. */
interface Unread {
  id: string
  length: number
}

/** The JSON of a list, or of a `page`, whose first records are there. The others are read part by part, as somebody takes them. */
export function sendInParts(
  page: object | undefined,
  first: object[],
  unread: Unread[],
  readMore: (ids: string[]) => Promise<object[]>,
) {
  async function* read() {
    yield first
    let ids: string[] = []
    let sum = 0
    for (const { id, length } of unread) {
      if (ids.length && sum + length > MOST_AT_ONCE) {
        yield await readMore(ids)
        ids = []
        sum = 0
      }
      ids.push(id)
      sum += length
    }
    yield await readMore(ids)
  }

  async function* write() {
    const [start, end] = page ? [`${JSON.stringify(page).slice(0, -1)},"rows":[`, ']}'] : ['[', ']']
    let text = start
    let comma = ''
    for await (const records of read())
      for (const record of records) {
        text += comma + JSON.stringify(record)
        comma = ','
        if (text.length < MOST_WRITTEN) continue
        yield text
        text = ''
        await pause()
      }
    yield text + end
  }
  return Object.assign(Readable.from(write()), { length: MOST_AT_ONCE })
}
