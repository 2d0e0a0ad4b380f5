import { SaxesParser } from 'saxes'
import { createPace } from '#server/core/jobs/createPace.ts'

/**
 * What stands directly in the outermost element: its name, and the first text under each name within. The same stands under
 * "parent/name", and what has an attribute "name" is there as "comp VEVENT" too.
 */
export interface Part {
  name: string
  texts: ReadonlyMap<string, string>
}

const MOST_BYTES = 50_000_000
/** Nothing that others say lies deeper, or says more of one thing. */
const MOST_NESTED = 100
const MOST_NAMES = 400
/** Ten for each of a hundred thousand files. */
const MOST_ELEMENTS = 1_000_000

const inPace = createPace(4)
const PIECE = 4000

/** Reads XML that strangers have written while it arrives, so that a long listing neither fills the memory nor keeps others waiting. */
export async function* readParts(answer: AsyncIterable<Uint8Array>): AsyncGenerator<Part> {
  const parser = new SaxesParser({ xmlns: true, position: false })
  let done: Part[] = []
  const path: string[] = []
  let texts = new Map<string, string>()
  let text = ''
  let attributes = 0
  let elements = 0
  const keysOf = (name: string) => [name, `${path.at(-2)}/${name}`]
  parser.on('opentag', ({ local, attributes: { name } }) => {
    if (path.push(local) === 2) texts = new Map()
    if (path.length > MOST_NESTED || texts.size > MOST_NAMES) throw new Error('Too much lies in each other here.')
    if (++elements > MOST_ELEMENTS) throw new Error('The answer holds too many elements.')
    for (const key of [...keysOf(local), ...(name ? [`${local} ${name.value}`] : [])])
      if (!texts.has(key)) texts.set(key, '')
    text = ''
    attributes = 0
  })
  parser.on('attribute', () => {
    if (++attributes > MOST_NESTED) throw new Error('An element has too many attributes.')
  })
  parser.on('text', more => void (text += more))
  parser.on('cdata', more => void (text += more))
  parser.on('closetag', ({ local }) => {
    for (const key of keysOf(local)) if (!texts.get(key)) texts.set(key, text)
    text = ''
    if (path.length === 2) done.push({ name: local, texts })
    path.pop()
  })
  const decoder = new TextDecoder()
  let size = 0
  for await (const piece of answer) {
    size += piece.length
    if (size > MOST_BYTES) throw new Error('The answer holds too much.')
    const words = decoder.decode(piece, { stream: true })
    for (let at = 0; at < words.length; at += PIECE) {
      await inPace(() => parser.write(words.slice(at, at + PIECE)))
      yield* done
      done = []
    }
  }
  parser.close()
}
