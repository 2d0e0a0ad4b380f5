import { use } from 'react'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { InboxSubjectContext } from '#client/inbox/InboxSubjectContext.ts'
import { useText } from '#client/inbox/shared/copy.ts'
import type { RecordOf } from '#common/core/records.ts'
import { presentInboxItem } from '#common/inbox/presentInboxItem.ts'
import { fillQuote } from '#common/inbox/quotes.ts'

type News = Pick<RecordOf<'InboxItem'>, 'title' | 'message' | 'task_id' | 'quoted'> &
  Partial<Pick<RecordOf<'InboxItem'>, 'words'>>

/** What a notification says, within `InboxSubjects`: tasks have the names that they have now, and what it quotes says what it says now. */
export function useInboxWords(item: News) {
  const t = useText()
  const { language } = useLanguage()
  const { tasks, quoted, isLoading } = use(InboxSubjectContext)
  const words = presentInboxItem(item, language)
  // Where this application says the title, that is no name.
  const title = (!item.words?.title && tasks.get(item.task_id ?? '')?.title) || words.title
  if (!item.quoted) return { title, preview: words.preview }
  const said = quoted.get(item.quoted.id)
  if (said) return { title, preview: fillQuote(words.preview, said, language, item.quoted.part) }
  // Its line is there from the beginning.
  return { title, preview: isLoading ? '\u00a0' : t('It was deleted, or you may not see it any more.') }
}
