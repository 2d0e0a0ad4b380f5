// One line of plain text out of whatever is stored as text: rich documents, records, JSON, mentions, markup.

type Fields = Record<string, unknown>

const displayKeys = [
  'text',
  'full_name',
  'fullName',
  'display_name',
  'displayName',
  'name',
  'label',
  'title',
  'file_name',
  'value',
  'body_rich',
  'body',
  'content',
]
const blocks = ['paragraph', 'heading', 'listItem', 'blockquote']

/** What a text that looks like JSON holds, or nothing. */
export function parseStructure(text: string): unknown {
  if (!/^\s*[[{]/.test(text)) return
  try {
    return JSON.parse(text)
  } catch {}
}

/** The words of a value, with their own spacing. */
export function flattenRichText(value: unknown, above: readonly object[] = []): string {
  if (value === null || value === undefined || above.length > 20) return ''
  if (typeof value === 'string') {
    const structure = parseStructure(value)
    return structure ? flattenRichText(structure, [...above, {}]) : value.replace(/\[object Object\]/gi, '')
  }
  if (typeof value === 'number' || typeof value === 'boolean') return String(value)
  if (typeof value !== 'object' || above.includes(value)) return ''

  const within = [...above, value]
  const flatten = (part: unknown) => flattenRichText(part, within)
  if (Array.isArray(value)) return value.map(flatten).filter(Boolean).join(', ')
  const record = value as Fields
  const children = [record.content, record.children].find(Array.isArray) as Fields[] | undefined
  if (children)
    return children.map(child => flatten(child) + (blocks.includes(String(child?.type)) ? '\n' : '')).join('')
  if (record.type === 'hardBreak') return '\n'
  return displayKeys.map(key => flatten(record[key])).find(text => text.trim()) ?? ''
}

export const collapseText = (value: unknown) => flattenRichText(value).replace(/\s+/g, ' ').trim()

export const withoutIsolates = (text: string) => text.replace(/[\u2066-\u2069]/g, '')

/** Keeps its own direction inside a sentence of the other one. */
export function isolateText(value: unknown) {
  const text = withoutIsolates(collapseText(value))
  return text && `\u2068${text}\u2069`
}

/** The parts that say something, each once. */
export const joinDistinct = (...values: unknown[]) => [...new Set(values.map(collapseText).filter(Boolean))].join(' · ')

export const capitalizeWords = (text: string) =>
  text.replace(/(^|\s)(\p{L})/gu, (_, space, letter) => space + letter.toUpperCase())

const address = String.raw`[\p{L}\d._%+-]+@[\p{L}\d-]+(?:\.[\p{L}\d-]+)+`
const wholeAddress = new RegExp(`^${address}$`, 'u')
const mentionedAddress = new RegExp(`(?<![\\p{L}\\d.+-])@(${address})`, 'gu')

/** "ada.lovelace@example.com" is "ada lovelace". */
export const addressToWords = (text: string) =>
  text.replace(new RegExp(`(?<![\\p{L}\\d._%+-])${address}`, 'gu'), found =>
    found.split('@')[0]!.replace(/[._-]+/g, ' '),
  )

export const nameFromAddress = (text: string) =>
  wholeAddress.test(text) ? capitalizeWords(addressToWords(text.toLowerCase()).trim()) : text

function mention(prefix: string, label: string) {
  const name = nameFromAddress(withoutIsolates(label).replace(/\s+/g, ' ').trim())
  return name && isolateText(prefix + name)
}

const entities: Record<string, string> = { amp: '&', lt: '<', gt: '>', quot: '"', apos: "'", nbsp: ' ' }

function decode(entity: string, name: string) {
  const code = name.startsWith('#') ? Number(name.slice(1).replace(/^x/i, '0x')) : NaN
  if (code > 0 && code <= 0x10ffff && (code < 0xd800 || code > 0xdfff)) return String.fromCodePoint(code)
  return entities[name.toLowerCase()] ?? entity
}

export function shorten(text: string, most: number) {
  if (text.length <= most) return text
  const letters = Array.from(text)
  if (letters.length <= most) return text
  const kept = letters
    .slice(0, Math.max(0, most - 1))
    .join('')
    .trimEnd()
  const open = (kept.match(/[\u2066-\u2068]/g)?.length ?? 0) - (kept.match(/\u2069/g)?.length ?? 0)
  return `${kept}…${'\u2069'.repeat(Math.max(0, open))}`
}

/** What somebody has typed, in one line, with the names that it mentions. */
export const typedLine = (text: string) =>
  text
    .replace(/(@\/|@{1,4}|#)\[([^[\]\n]*)\](?:\(mention:[^()\n]*(?:\)|$))?/g, (_, prefix, label) =>
      mention(prefix, label),
    )
    .replace(/(@\/|@{1,4}|#)\[([^[\]\n]*)$/gm, (_, prefix, label) => mention(prefix, label))
    .replace(mentionedAddress, (_, found) => mention('@', found))
    .replace(/\(mention:[^()\n]*\)?/g, '')
    .replace(/\[([^[\]\n]*)\]\(https?:\/\/[^()\s]*\)/g, '$1')
    .replace(/\s+/g, ' ')
    .trim()

/** One line that people can read, of at most so many letters. */
export function preview(value: unknown, most = Infinity) {
  const text = typedLine(flattenRichText(value))
    .replace(/<[/!]?[a-z][^<>]*>/gi, ' ')
    .replace(/&(#\d+|#x[\da-f]+|[a-z]+);/gi, decode)
    .replace(/\s+/g, ' ')
    .trim()
  return shorten(text, most)
}

/** The text of a notification with its lines. */
export const notificationMessageText = (value: unknown) =>
  flattenRichText(value)
    .replace(/<br\s*(?:\/\s*)?>|<\/(?:p|div|li|h[1-6]|blockquote)\s*>/gi, '\n')
    .split(/\r\n?|\n/)
    .map(line => preview(line).replace(/\*\*(.+?)\*\*|__(.+?)__/g, '$1$2'))
    .join('\n')
    .replace(/\n{3,}/g, '\n\n')
    .trim()
