import { quotedWords } from '#common/inbox/quotedWords.ts'
import type { Said } from '#common/inbox/records.ts'
import type { Changing } from '#server/core/feature.ts'
import { inNameOf } from '#server/core/inNameOf.ts'
import { requote } from '#server/inbox/shared/requote.ts'

interface Waiting {
  message: string
  said?: Said
}

/** What has waited to be told says what others wrote as it is by now. What is gone, or closed to its reader, is left out. */
export async function sayAsItIsNow<News extends Waiting>(c: Changing, account: string, waiting: readonly News[]) {
  const readers = new Map<string, Pick<Changing, 'list'> | undefined>()
  const news: News[] = []
  for (const each of waiting) {
    const { said, message } = each
    if (!said) {
      news.push(each)
      continue
    }
    const { entity, id, words, workspace = '' } = said
    // What lies in no workspace belongs to its people.
    if (!readers.has(workspace))
      readers.set(workspace, workspace ? await inNameOf(c, account, workspace) : c.systemIn('', account))
    const query = { id }
    const [record] = (await readers.get(workspace)?.list(entity as 'ChatMessage', { query })) ?? []
    if (record && !record.deleted_at)
      news.push({ ...each, message: requote(message, words, quotedWords(record)), said: undefined })
  }
  return news
}
