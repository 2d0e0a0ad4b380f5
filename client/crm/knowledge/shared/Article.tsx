/*
 * Reads and shows a single article, and has it read again through `useLookingAgain` while it is on
 * screen. Refused access outranks any answer, so the text of an article that was withdrawn does
 * not stay up.
 */
import '#client/crm/knowledge/shared/publicKnowledge.css'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { isRefusedAccess } from '#client/core/http/requestErrors.ts'
import { useText } from '#client/crm/knowledge/shared/copy.ts'
import { useLookingAgain } from '#client/crm/knowledge/shared/useLookingAgain.ts'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { WaitingRows } from '#client/ui/loaders/WaitingRows.tsx'
import type { PublicArticle } from '#common/crm/knowledge/functions.ts'

/** One article, for as long as it may be read. */
export function Article({ read }: { read: () => Promise<PublicArticle & { body: string }> }) {
  const t = useText()
  const { answer, error, refresh, reload } = useAnswer(read)
  useLookingAgain(refresh)
  // Has to come before the look at `answer`: a text still held from an earlier read would
  // otherwise be shown after access ended.
  if (isRefusedAccess(error))
    return <Notice>{t('This article is unavailable. Search current approved articles.')}</Notice>
  // Other errors show only while there is no answer; with one, the article stays.
  if (!answer) return error ? <ErrorNotice error={error} onRetry={reload} /> : <WaitingRows className="h-row" />
  return (
    <article className="public-text">
      <h2 dir="auto">{answer.title}</h2>
      <p>{answer.body}</p>
    </article>
  )
}
