import { open } from 'node:fs/promises'

/** More than any mail program or server writes. */
const MOST_BYTES = 256 * 1024
/** Each is checked by itself, and each server on the way adds some lines of its own. */
const MOST_OF = new Map([
  ['dkim-signature', 20],
  ['arc-seal', 20],
  ['from', 1],
])
/** So many servers stand between two people only if the mail goes round in circles. */
const MOST_STATIONS = 50

/** The headers of a mail by their names, or what is wrong with them. */
export async function readHead(path: string): Promise<Record<string, string[]> | { problem: string }> {
  const file = await open(path)
  const { buffer, bytesRead } = await file.read(Buffer.alloc(MOST_BYTES), 0, MOST_BYTES, 0).finally(() => file.close())
  const text = buffer.toString('utf8', 0, bytesRead)
  const end = /\r?\n\r?\n/.exec(text)?.index ?? (bytesRead < MOST_BYTES ? text.length : undefined)
  if (end === undefined) return { problem: 'The headers of this mail are too long.' }
  const headers: Record<string, string[]> = Object.create(null)
  for (const line of text.slice(0, end).split(/\r?\n(?![ \t])/)) {
    const [, name, value = ''] = /^([\x21-\x39\x3b-\x7e]+)[ \t]*:(.*)$/s.exec(line) ?? []
    if (name) (headers[name.toLowerCase()] ??= []).push(value.replace(/\r?\n/g, '').trim())
  }
  for (const [name, most] of MOST_OF)
    if ((headers[name]?.length ?? 0) > most) return { problem: `This mail has too many headers "${name}".` }
  if ((headers.received?.length ?? 0) > MOST_STATIONS) return { problem: 'This mail goes round in circles.' }
  return headers
}
