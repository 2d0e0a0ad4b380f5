/*
 * Lets a visitor search a workspace's published articles and read one beside the list.
 * `useArticles` drives the list through `readList`, while the chosen article lives in the
 * `article` query parameter, so a page reload keeps it. `Article` reads the open one separately by
 * its id, so it can also show an article that is not among the loaded records.
 */
import '#client/crm/knowledge/shared/publicKnowledge.css'
import { useCallback } from 'react'
import { useSearchParams } from 'react-router'
import { callable } from '#client/core/data/serverFunctions.ts'
import { Article } from '#client/crm/knowledge/shared/Article.tsx'
import { ArticleSearchField } from '#client/crm/knowledge/shared/ArticleSearchField.tsx'
import { useText } from '#client/crm/knowledge/shared/copy.ts'
import { type ArticleSearch, useArticles } from '#client/crm/knowledge/shared/useArticles.ts'
import { RiridaArrowLeft } from '#client/ui/icons/RiridaArrowLeft.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { WaitingRows } from '#client/ui/loaders/WaitingRows.tsx'
import { listPublicKnowledge as list, readPublicKnowledge as read } from '#common/crm/knowledge/functions.ts'

const { listPublicKnowledge, readPublicKnowledge } = callable({ listPublicKnowledge: list, readPublicKnowledge: read })

interface BrowseProps {
  workspaceId: string
  /** Hears what the workspace is called, if it has published anything. */
  onName: (name: string) => void
}

/** The articles that a workspace has published, and the one that somebody reads. */
export function CrmKnowledgePublicationBrowse({ workspaceId: workspace_id, onName }: BrowseProps) {
  const t = useText()
  const [address, setAddress] = useSearchParams()
  // Must stay the same function between renders: `useArticles` builds new pages whenever it
  // changes, which would drop what is loaded and start again.
  const readList = useCallback(
    async (search: ArticleSearch) => {
      // The answer carries the workspace's name beside the page. It is split off and reported
      // upwards, so the live pages get the page's own fields alone.
      const { name, ...page } = await listPublicKnowledge({ workspace_id, ...search })
      onName(name)
      return page
    },
    [workspace_id, onName],
  )
  const { records, isLoading, error, hasMore, reload, loadMore, typed, setTyped, text } = useArticles(readList)
  // Null when the address names no article. `data-open` follows this choice and not `open`, so the
  // fallback to the first record does not count as chosen.
  const chosen = address.get('article')
  // Where there is room for both, the first one lies open.
  const open = chosen ?? records[0]?.id
  // Starts from a copy of the current address, so other parameters survive. Without an id, as from
  // the button for all articles, it removes the choice and `open` falls back to the first record.
  function choose(id?: string) {
    const next = new URLSearchParams(address)
    if (id) next.set('article', id)
    else next.delete('article')
    setAddress(next)
  }
  // `Article` is keyed by `open`, so another article mounts a new reader and the old text does not
  // linger under the new id.
  return (
    <div className="public-articles" data-open={!!chosen || undefined}>
      <nav aria-label={t('Approved knowledge')}>
        <ArticleSearchField typed={typed} setTyped={setTyped} />
        <h2>{t('Approved knowledge')}</h2>
        <ErrorNotice error={error} onRetry={reload} />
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
          <Button variant="outline" busy={isLoading} onClick={loadMore}>
            {t('More approved articles')}
          </Button>
        )}
      </nav>
      <div className="public-article">
        <Button variant="ghost" className="md:hidden" onClick={() => choose()}>
          <RiridaArrowLeft size={16} className="rtl:-scale-x-100" />
          {t('All articles')}
        </Button>
        {open && <Article key={open} read={() => readPublicKnowledge({ workspace_id, article_id: open })} />}
      </div>
    </div>
  )
}
