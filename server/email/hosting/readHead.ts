import { open } from 'node:fs/promises'

/** More than any mail program or server writes. */
const MOST_BYTES = 256 * 1024
/** A reader that joins them one by one would take minutes for more. */
const MOST_LINES = 5000
/** Longer ones are rare, and take long to check. */
const [LONG_BYTES, LONG_LINES] = [32 * 1024, 1000]
/** Each is checked by itself, and each server on the way adds some lines of its own. */
const MOST_OF = new Map([
  ['dkim-signature', 20],
  ['arc-seal', 20],
  ['from', 1],
])
/** So many servers stand between two people only if the mail goes round in circles. */
const MOST_STATIONS = 50

interface Head {
  /** By their names in small letters. */
  headers: Record<string, string[]>
  isLong: boolean
}

/** The headers of a mail, or what is wrong with them. */
export async function readHead(path: string): Promise<Head | { problem: string }> {
  const file = await open(path)
  const { buffer, bytesRead } = await file.read(Buffer.alloc(MOST_BYTES), 0, MOST_BYTES, 0).finally(() => file.close())
  const text = buffer.toString('utf8', 0, bytesRead)
  const end = /\r?\n\r?\n/.exec(text)?.index ?? (bytesRead < MOST_BYTES ? text.length : undefined)
  const lines = text.slice(0, end).split('\n').length
  if (end === undefined || lines > MOST_LINES) return { problem: 'The headers of this mail are too long.' }
  const headers: Record<string, string[]> = Object.create(null)
  for (const line of text.slice(0, end).split(/\r?\n(?![ \t])/)) {
    const [, name, value = ''] = /^([\x21-\x39\x3b-\x7e]+)[ \t]*:(.*)$/s.exec(line) ?? []
    if (name) (headers[name.toLowerCase()] ??= []).push(value.replace(/\r?\n/g, '').trim())
  }
  for (const [name, most] of MOST_OF)
    if ((headers[name]?.length ?? 0) > most) return { problem: `This mail has too many headers "${name}".` }
  if ((headers.received?.length ?? 0) > MOST_STATIONS) return { problem: 'This mail goes round in circles.' }
  return { headers, isLong: end > LONG_BYTES || lines > LONG_LINES }
}
