import { stripChatFormatting } from '#common/chat/chatFormatting.ts'
import { toMentionPlainText } from '#common/people/mentions.ts'

const MOST_LETTERS = 120

/** What a task is called that is made of what somebody has said: the first line that says something. */
export function taskTitleFromMessage(body: string) {
  const lines = toMentionPlainText(stripChatFormatting(body)).split('\n')
  const first = lines.map(line => line.trim()).find(Boolean) ?? ''
  return first.slice(0, MOST_LETTERS)
}
