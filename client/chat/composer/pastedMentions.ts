import type { MentionText } from '#client/chat/composer/mentionText.ts'
import { storeMentions } from '#common/people/mentions.ts'

/** Nobody waits longer for what an address means. */
const PATIENCE_MS = 1_000

/** What was put into a text and is being looked up, by how it was written. */
const open = new Map<string, Promise<MentionText | null | undefined>>()
let last: Promise<string> | undefined

/** Names in brackets and the address of a task stand there like any text, until it is known who and what they mean. */
export async function recognisePasted(
  written: string,
  workspaceId: string,
  special?: string | readonly string[],
): Promise<MentionText | null | undefined> {
  const recognise = async () => {
    const { recogniseMentions } = await import('#client/chat/composer/suggestions/recogniseMentions.ts')
    return recogniseMentions(written, workspaceId, special)
  }
  const meant = recognise().catch(() => null) // it stays as it is
  open.set(written, meant)
  const found = await meant
  if (open.get(written) === meant) open.delete(written)
  return found
}

async function complete(text: string, before?: Promise<string>) {
  let known = text
  const parts = [...open].map(async ([written, meant]) => {
    const found = text.includes(written) && (await meant)
    if (found) known = known.replace(written, () => storeMentions(found.text, found.located))
  })
  await before
  await Promise.race([Promise.all(parts), new Promise(resolve => setTimeout(resolve, PATIENCE_MS))])
  return known
}

/** A text that is sent before all in it was looked up. What is sent after it does not overtake it. */
export function completePasted(text: string): string | Promise<string> {
  if (!open.size && !last) return text
  const completed = complete(text, last)
  last = completed
  void completed.then(() => {
    if (last === completed) last = undefined
  })
  return completed
}
