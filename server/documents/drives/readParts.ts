import { SaxesParser } from 'saxes'

/** What stands directly in the outermost element: its name, and the first text under each name within. */
export interface Part {
  name: string
  texts: ReadonlyMap<string, string>
}

const MOST_BYTES = 50_000_000
/** Nothing that a drive says lies deeper, or says more of one thing. */
const MOST_NESTED = 100

/** Reads XML that strangers have written while it arrives, so that a long listing neither fills the memory nor keeps others waiting. */
export async function* readParts(answer: AsyncIterable<Uint8Array>): AsyncGenerator<Part> {
  const parser = new SaxesParser({ xmlns: true, position: false })
  let done: Part[] = []
  let depth = 0
  let texts = new Map<string, string>()
  let text = ''
  let attributes = 0
  parser.on('opentag', ({ local }) => {
    if (++depth === 2) texts = new Map()
    if (depth > MOST_NESTED || texts.size > MOST_NESTED) throw new Error('Too much lies in each other here.')
    if (!texts.has(local)) texts.set(local, '')
    text = ''
    attributes = 0
  })
  parser.on('attribute', () => {
    if (++attributes > MOST_NESTED) throw new Error('An element has too many attributes.')
  })
  parser.on('text', more => void (text += more))
  parser.on('cdata', more => void (text += more))
  parser.on('closetag', ({ local }) => {
    if (!texts.get(local)) texts.set(local, text)
    text = ''
    if (depth-- === 2) done.push({ name: local, texts })
  })
  const decoder = new TextDecoder()
  let size = 0
  for await (const piece of answer) {
    size += piece.length
    if (size > MOST_BYTES) throw new Error('The drive says too much.')
    parser.write(decoder.decode(piece, { stream: true }))
    yield* done
    done = []
  }
  parser.close()
}
