import { parseMentions, toMentionPlainText } from '#common/people/mentions.ts'

/** What a message asks of the assistant, if it mentions it. */
export function askedOfOrlek(bodyRich: string) {
  const parts = parseMentions(bodyRich)
  const others = parts.filter(part => part.type === 'text' || part.mentionType !== 'assistant')
  if (others.length === parts.length) return ''
  const text = others.map(part => (part.type === 'text' ? part.value : (part.raw ?? part.prefix + part.label))).join('')
  return toMentionPlainText(text)
    .replace(/^[\s,:،]+/, '')
    .trim()
}
