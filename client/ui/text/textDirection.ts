import { letterDirection, type TextDirection } from '#common/core/text/letterDirection.ts'
import { withoutMentions } from '#common/people/mentions.ts'

interface DirectionOptions {
  /** For a text without letters. */
  fallback?: string
  /** Parts of the text that say nothing about it, such as a file's name. */
  ignoredTokens?: readonly string[]
}

// Mentions begin with somebody's name, and addresses with "https": what the person has written themselves decides.
const links = /\[([^[\]]*)\]\([^()]*\)/g
const webAddresses = /(?:https?:\/\/|www\.)[^\s<>]+/gi
const mailAddresses = /(?<![\w.+-])[\w.+-]+@[\w.-]+\.\p{L}{2,}/gu

/** What the application has put into a sentence of its own: names, in whatever script. */
const isolates = /\u2068[^\u2069]*\u2069/g

/** Which way a text runs, by its first real letter. Nothing, if it has none. */
function strongDirection(text: string | null | undefined, ignoredTokens: readonly string[] = []) {
  let said = withoutMentions(text ?? '')
  for (const token of ignoredTokens) if (token) said = said.replaceAll(token, ' ')
  said = said.replace(links, '$1')
  const prose = said.replace(isolates, ' ').replace(webAddresses, ' ').replace(mailAddresses, ' ')
  return letterDirection(prose) ?? letterDirection(said)
}

const directionOr = (fallback: string | undefined) => (fallback === 'rtl' ? 'rtl' : 'ltr')

export const detectTextDirection = (
  text: string | null | undefined,
  { fallback, ignoredTokens }: DirectionOptions = {},
): TextDirection => strongDirection(text, ignoredTokens) ?? directionOr(fallback)

/** The direction of the line in which the caret stands. A line without letters goes on like the one above it. */
export function caretLineDirection(text: string, caret: number, options: DirectionOptions = {}): TextDirection {
  const before = text.slice(0, Math.max(caret, 0) || 0)
  const lines = before.split('\n')
  lines.push(lines.pop()! + text.slice(before.length).split('\n', 1)[0]!)
  for (const line of lines.reverse()) {
    const direction = strongDirection(line, options.ignoredTokens)
    if (direction) return direction
  }
  return directionOr(options.fallback)
}

interface Message {
  id: string | number
  created_date?: string | number
  created_at?: string | number
  body_rich?: string | null
  content?: string | null
  post_title?: string | null
}

/** The direction of each message of a conversation, and of the last. One without letters goes on like the one before. */
export function messageDirections(messages: readonly (Message | null | undefined)[], fallback?: string) {
  const timeOf = ({ created_date, created_at }: Message) => new Date(created_date ?? created_at ?? 0).getTime() || 0
  const directions = new Map<string, TextDirection>()
  let direction: TextDirection = directionOr(fallback)
  for (const message of messages.filter(message => !!message).sort((one, other) => timeOf(one) - timeOf(other))) {
    direction =
      strongDirection(message.body_rich ?? message.content) ?? strongDirection(message.post_title) ?? direction
    directions.set(String(message.id), direction)
  }
  return { directions, direction }
}
