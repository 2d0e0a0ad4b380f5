/*
 * Keeps a searchable, paged list of articles together with the text typed to filter it. The typed
 * text is trimmed and settled, each settled text gets live pages of its own, and React reads these
 * as an external store. `useLookingAgain` reloads them.
 */
import { useMemo, useState, useSyncExternalStore } from 'react'
import type { EntityChangeEvent } from '#client/core/data/changes.ts'
import { createLivePages } from '#client/core/data/createLivePages.ts'
import { useLookingAgain } from '#client/crm/knowledge/shared/useLookingAgain.ts'
import { useSettled } from '#client/ui/command/useSettled.ts'
import type { Page } from '#common/core/search.ts'
import type { PublicArticle } from '#common/crm/knowledge/functions.ts'

/**
 * By default no change event concerns the list, so refreshing is left to `useLookingAgain` and to
 * callers of `reload`.
 */
const nothing = () => false

export interface ArticleSearch {
  text: string
  after: string | null
  limit?: number
}

/** The articles that somebody outside may read, as far as they have looked. `read` stays the same function while they do. */
export function useArticles(
  read: (search: ArticleSearch) => Promise<Page<PublicArticle>>,
  concerns: (change: EntityChangeEvent) => boolean = nothing,
) {
  const [typed, setTyped] = useState('')
  // Trimmed before settling, so typing a space after "tax" starts no new search.
  const text = useSettled(typed.trim())
  const pages = useMemo(
    () => createLivePages((after, limit) => read({ text, after, limit }), concerns),
    [read, concerns, text],
  )
  const { records, isLoading, error, hasMore } = useSyncExternalStore(pages.subscribe, pages.getState)
  const { reload, loadMore } = pages
  useLookingAgain(reload)
  return { records, isLoading, error, hasMore, reload, loadMore, typed, setTyped, text }
}
