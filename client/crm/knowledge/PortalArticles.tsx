/*
 * Lists the articles a portal customer may open, with a search field and a button for further
 * ones. useArticles holds the list and the search state and calls the read function built here
 * from the workspace and the principal. Clicking an entry hands its id to choose, and the entry
 * equal to chosen is marked as current.
 */
import { useCallback } from 'react'
import type { EntityChangeEvent } from '#client/core/data/changes.ts'
import { callable } from '#client/core/data/serverFunctions.ts'
import { ArticleSearchField } from '#client/crm/knowledge/shared/ArticleSearchField.tsx'
import { useText } from '#client/crm/knowledge/shared/copy.ts'
import { type ArticleSearch, useArticles } from '#client/crm/knowledge/shared/useArticles.ts'
import type { PortalSectionProps } from '#client/crm/portal/shared/PortalSection.ts'
import { usePortalWaiting } from '#client/crm/portal/shared/usePortalWaiting.ts'
import { RiridaBook } from '#client/ui/icons/RiridaBook.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { listPortalKnowledge as list } from '#common/crm/knowledge/functions.ts'

const { listPortalKnowledge } = callable({ listPortalKnowledge: list })

/** Fewer are found at a glance. */
const SEARCHED = 8
/**
 * Picks out changes to PortalPrincipal; useArticles receives it beside the read function.
 */
const isOwn = ({ entity }: EntityChangeEvent) => entity === 'PortalPrincipal'

/** The articles that were published for a customer, and those for everybody. */
export default function PortalArticles({ place, chosen, choose }: PortalSectionProps) {
  const t = useText()
  // Both ids are taken out of place so that read depends on their values. A new place object with
  // the same ids then leaves read unchanged.
  const { workspace_id, principal_id } = place
  const read = useCallback(
    (search: ArticleSearch) => listPortalKnowledge({ workspace_id, principal_id, ...search }),
    [workspace_id, principal_id],
  )
  const { records, isLoading, error, hasMore, reload, loadMore, typed, setTyped, text } = useArticles(read, isOwn)
  // Waiting is reported while there is nothing to show; loading further articles below a filled
  // list does not count.
  usePortalWaiting(isLoading && !records.length)
  // Without articles the section disappears, or shrinks to its error. A typed search is exempt, as
  // otherwise a word without hits would remove the very field in which it can be corrected.
  if (!records.length && !typed) return error ? <ErrorNotice error={error} onRetry={reload} /> : null
  return (
    <section className="portal-entries">
      <h2>{t('Approved knowledge')}</h2>
      {(records.length > SEARCHED || typed) && <ArticleSearchField typed={typed} setTyped={setTyped} />}
      <ErrorNotice error={error} onRetry={reload} />
      {!records.length && !isLoading && text && <p>{t('No current approved articles match this search.')}</p>}
      <ul>
        {records.map(({ id, title }) => (
          <li key={id}>
            <button type="button" aria-current={id === chosen} onClick={() => choose(id)}>
              <RiridaBook size={16} aria-hidden />
              <span>
                <bdi>{title}</bdi>
              </span>
            </button>
          </li>
        ))}
      </ul>
      {hasMore && (
        <Button variant="outline" busy={isLoading} onClick={loadMore}>
          {t('More approved articles')}
        </Button>
      )}
    </section>
  )
}
