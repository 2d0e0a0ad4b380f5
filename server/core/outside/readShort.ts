const MOST_BYTES = 4_000_000

/** What a service answers, if it is as short as that: a longer one would take the memory of all others. */
export async function readShort(body: AsyncIterable<Uint8Array> | null, most = MOST_BYTES) {
  const parts: Uint8Array[] = []
  let size = 0
  for await (const part of body ?? []) {
    size += part.length
    if (size > most) throw new Error('The service says too much.')
    parts.push(part)
  }
  return Buffer.concat(parts).toString()
}

/** The same as JSON, or nothing if it is none. */
export function parseJson(text: string): unknown {
  try {
    return JSON.parse(text)
  } catch {
    return undefined
  }
}
