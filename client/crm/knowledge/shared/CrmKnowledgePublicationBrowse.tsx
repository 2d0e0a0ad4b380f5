import '#client/crm/knowledge/shared/publicKnowledge.css'
import { useMemo, useState, useSyncExternalStore } from 'react'
import { useSearchParams } from 'react-router'
import { createLivePages } from '#client/core/data/createLivePages.ts'
import { callable } from '#client/core/data/serverFunctions.ts'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { isRefusedAccess } from '#client/core/http/requestErrors.ts'
import { useText } from '#client/crm/knowledge/shared/copy.ts'
import { useLookingAgain } from '#client/crm/knowledge/shared/useLookingAgain.ts'
import { useSettled } from '#client/ui/command/useSettled.ts'
import { RiridaArrowLeft } from '#client/ui/icons/RiridaArrowLeft.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { RiridaSearchInput } from '#client/ui/kit/RiridaSearchInput.tsx'
import { WaitingRows } from '#client/ui/loaders/WaitingRows.tsx'
import { listPublicKnowledge as list, readPublicKnowledge as read } from '#common/crm/knowledge/functions.ts'

const { listPublicKnowledge, readPublicKnowledge } = callable({ listPublicKnowledge: list, readPublicKnowledge: read })

interface BrowseProps {
  workspaceId: string
  /** Hears what the workspace is called, if it has published anything. */
  onName?: (name: string) => void
}

/** The articles that a workspace has published, and the one that somebody reads. */
export function CrmKnowledgePublicationBrowse({ workspaceId, onName }: BrowseProps) {
  const t = useText()
  const [address, setAddress] = useSearchParams()
  const [typed, setTyped] = useState('')
  const text = useSettled(typed.trim())
  const pages = useMemo(
    () =>
      createLivePages(
        async (after, limit) => {
          const { name, ...page } = await listPublicKnowledge({ workspace_id: workspaceId, text, after, limit })
          onName?.(name)
          return page
        },
        () => false,
      ),
    [workspaceId, text, onName],
  )
  const { records, isLoading, error, hasMore } = useSyncExternalStore(pages.subscribe, pages.getState)
  useLookingAgain(pages.reload)
  const chosen = address.get('article')
  // Where there is room for both, the first one lies open.
  const open = chosen ?? records[0]?.id
  function choose(id?: string) {
    const next = new URLSearchParams(address)
    if (id) next.set('article', id)
    else next.delete('article')
    setAddress(next)
  }
  return (
    <div className="public-articles" data-open={!!chosen || undefined}>
      <nav aria-label={t('Approved knowledge')}>
        <RiridaSearchInput
          aria-label={t('Search articles')}
          placeholder={t('Search articles')}
          maxLength={120}
          value={typed}
          onChange={event => setTyped(event.target.value)}
        />
        <h2>{t('Approved knowledge')}</h2>
        <ErrorNotice error={error} onRetry={pages.reload} />
        {!records.length &&
          !error &&
          (isLoading ? (
            <output aria-label={t('Checking current publication…')}>
              <WaitingRows className="h-row" count={4} />
            </output>
          ) : (
            <output>
              {text
                ? t('No current approved articles match this search.')
                : t('Nothing is published here at the moment.')}
            </output>
          ))}
        <ul>
          {records.map(({ id, title }) => (
            <li key={id}>
              <button type="button" aria-current={id === open || undefined} onClick={() => choose(id)}>
                <bdi>{title}</bdi>
              </button>
            </li>
          ))}
        </ul>
        {hasMore && (
          <Button variant="outline" busy={isLoading} onClick={pages.loadMore}>
            {t('More approved articles')}
          </Button>
        )}
      </nav>
      <div className="public-article">
        <Button variant="ghost" className="md:hidden" onClick={() => choose()}>
          <RiridaArrowLeft size={16} className="rtl:-scale-x-100" />
          {t('All articles')}
        </Button>
        {open && <Article key={open} workspace_id={workspaceId} article_id={open} />}
      </div>
    </div>
  )
}

function Article(input: { workspace_id: string; article_id: string }) {
  const t = useText()
  const { answer, error, refresh, reload } = useAnswer(() => readPublicKnowledge(input))
  useLookingAgain(refresh)
  if (isRefusedAccess(error))
    return <Notice>{t('This article is unavailable. Search current approved articles.')}</Notice>
  if (!answer) return error ? <ErrorNotice error={error} onRetry={reload} /> : <WaitingRows className="h-row" />
  return (
    <article>
      <h2 dir="auto">{answer.title}</h2>
      <p>{answer.body}</p>
    </article>
  )
}
