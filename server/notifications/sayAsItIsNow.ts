import type { RecordOf } from '#common/core/records.ts'
import type { Language } from '#common/core/text/language.ts'
import { fillQuote, nameConversation, type Quotable } from '#common/inbox/quotes.ts'
import type { Quoted, Subject } from '#common/inbox/records.ts'
import type { Changing } from '#server/core/feature.ts'
import { inNameOf } from '#server/core/reach/inNameOf.ts'

interface Waiting {
  title: string
  message: string
  subject?: Subject
}

/**
 * Names tasks and quotes people as they do by now, for the person who is told. News of what is gone, or closed to them, is
 * left out.
 */
export async function sayAsItIsNow<News extends Waiting>(
  c: Changing,
  { account, language }: { account: string; language: Language },
  waiting: readonly News[],
) {
  const readers = new Map<string, Pick<Changing, 'list'> | undefined>()
  async function read(workspace: string, { entity, id }: Quoted): Promise<Quotable | undefined> {
    // What lies in no workspace belongs to its people.
    if (!readers.has(workspace))
      readers.set(workspace, workspace ? await inNameOf(c, account, workspace) : c.systemIn('', account))
    const [record] = (await readers.get(workspace)?.list(entity as 'ChatMessage', { query: { id } })) ?? []
    if (!record || record.deleted_at) return
    // Customers and service accounts have a name, their conversations a label, or only a number, their mails a subject, and responses to forms
    // their first words.
    const { name, label, phone, parsed, excerpt } = record as Partial<
      Pick<RecordOf<'CrmCustomer'>, 'name'> &
        Pick<RecordOf<'CrmConversation'>, 'label' | 'phone'> &
        Pick<RecordOf<'RetrievedMessage'>, 'parsed'> &
        Pick<RecordOf<'FormResponse'>, 'excerpt'>
    >
    const title =
      entity === 'CrmConversation' ? nameConversation({ label, phone }, language) : (name ?? parsed?.subject ?? excerpt)
    return { title, ...record }
  }

  const news: News[] = []
  for (const each of waiting) {
    const { quoted, task, workspace = '' } = each.subject ?? {}
    const said = quoted && (await read(workspace, quoted))
    const named = task ? await read(workspace, { entity: 'Task', id: task }) : undefined
    if ((quoted && !said) || (task && !named)) continue
    news.push({
      ...each,
      title: named?.title ?? each.title,
      message: said ? fillQuote(each.message, said, language, quoted?.part) : each.message,
    })
  }
  return news
}
