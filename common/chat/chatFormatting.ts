import { parseMentions } from '#common/people/mentions.ts'

// The marks by which people format what they write, such as **bold**. Screens draw them, and all else reads the plain text.

export interface ChatFormattingPart {
  kind: 'text' | 'pre' | 'code' | 'bold' | 'italic' | 'strike' | 'spoiler'
  value: string
}

const kinds = ['pre', 'code', 'bold', 'italic', 'strike', 'spoiler'] as const
/** One group for each kind, in the order in which they go before each other. No mark begins within an address. */
const marks =
  /(?:https?:\/\/|\bwww\.)[^\s)<>"]+|```(?:[A-Za-z0-9_+-]*\n)?([^]+?)```|`([^`\n]+)`|\*\*([^\n]+?)\*\*|__([^\n]+?)__|~~([^\n]+?)~~|\|\|([^\n]+?)\|\|/dgi

/** The same text with letters in the place of mentions: what these are called, and whom they mean, holds no marks. */
const withoutNames = (text: string) =>
  parseMentions(text)
    .map(part => (part.type === 'text' ? part.value : 'x'.repeat(part.raw!.length)))
    .join('')

/** Cuts a text into what is formatted and what stands between. Marks do not nest, and what is no mark is text. */
export function parseChatFormatting(text: string | null | undefined): ChatFormattingPart[] {
  const parts: ChatFormattingPart[] = []
  const source = text ?? ''
  let end = 0
  for (const found of withoutNames(source).matchAll(marks)) {
    const at = found.findIndex((group, index) => index > 0 && group !== undefined) - 1
    if (at < 0) continue // an address
    const kind = kinds[at]!
    const inner = source.slice(...found.indices![at + 1]!)
    // "2 ** 3 ** 4" is meant as it stands.
    if (at > 1 && inner !== inner.trim()) continue
    if (found.index > end) parts.push({ kind: 'text', value: source.slice(end, found.index) })
    parts.push({ kind, value: kind === 'pre' ? inner.replace(/\n$/, '') : inner })
    end = found.index + found[0].length
  }
  if (end < source.length) parts.push({ kind: 'text', value: source.slice(end) })
  return parts
}

/** The text without its marks. What somebody hides stays hidden, unless it is asked for. */
export const stripChatFormatting = (text: string | null | undefined, { revealSpoilers = false } = {}) =>
  parseChatFormatting(text)
    .map(({ kind, value }) =>
      kind === 'spoiler' && !revealSpoilers ? '•'.repeat(Math.min(6, Math.max(3, value.length))) : value,
    )
    .join('')
