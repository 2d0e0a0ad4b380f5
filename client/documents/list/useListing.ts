import { useMemo } from 'react'
import { type RecordList, useRecords } from '#client/core/data/useRecords.ts'
import { useToday } from '#client/core/text/clock.ts'
import type { DocumentSort } from '#client/documents/list/viewPreferences.ts'
import { type KnownRecord, useFavorites, useNodes } from '#client/documents/useNodes.ts'
import { inOrder, type PageSearchOf } from '#common/core/search.ts'
import { type DocumentFilterState, filterConditions } from '#common/documents/documentFilters.ts'
import type { LibraryKind } from '#common/documents/functions.ts'

export interface Asked {
  /** The library or folder whose contents are wanted. Without it: all libraries, or what the person has marked. */
  container?: string
  /** The library in which words are looked for, or all of them. */
  library?: string
  isFavorites?: boolean
  text: string
  filters: DocumentFilterState
  sort: DocumentSort
  isReversed?: boolean
}

const PAGE = 100

const sorts = {
  manual: { sort: 'position', order: 'missing last' },
  name: { sort: 'name' },
  modified: { sort: '-updated_date' },
  size: { sort: '-size' },
} as const

type AnySearch = PageSearchOf<'DocumentEntry'>

const reverse = (sort = '') => (sort.startsWith('-') ? sort.slice(1) : `-${sort}`) as AnySearch['sort']

/** Libraries, folders and files that fit, page by page. Folders come first, and files when all of these are there. */
export function useListing({ container, library, isFavorites, text, filters, sort, isReversed }: Asked) {
  const today = useToday()
  const favorites = useFavorites()
  const isByField = sort.startsWith('field:')
  const own: AnySearch = isByField ? sorts.name : sorts[sort as keyof typeof sorts]
  const order: AnySearch = isReversed && sort !== 'manual' && !isByField ? { ...own, sort: reverse(own.sort) } : own
  const where = useMemo(() => filterConditions(filters, today), [filters, today])

  function searchFor(kind: 'LIBRARY' | 'FOLDER' | 'FILE'): AnySearch | null {
    if (filters.kind && filters.kind !== kind) return null
    if (filters.provider && kind !== 'FILE') return null
    const base: AnySearch = { ...(kind === 'FILE' || sort !== 'size' ? order : sorts.name), where, limit: PAGE }
    if (text && library) return kind === 'LIBRARY' ? null : { ...base, text, query: { library_id: library } }
    if (text) return { ...base, text }
    if (isFavorites) return favorites.ids.size ? { ...base, query: { id: [...favorites.ids] } } : null
    if (container) return kind === 'LIBRARY' ? null : { ...base, query: { parent_id: container } }
    return kind === 'LIBRARY' ? { ...base, ...(sort === 'modified' && sorts.name) } : null
  }
  const whole = { isWhole: isByField }
  const libraries = useRecords('DocumentLibrary', searchFor('LIBRARY') as PageSearchOf<'DocumentLibrary'> | null)
  const folders = useRecords('DocumentFolder', searchFor('FOLDER') as PageSearchOf<'DocumentFolder'> | null, whole)
  const files = useRecords('DocumentEntry', searchFor('FILE'), whole)

  const known = useMemo(() => {
    const all = [
      ...libraries.records.map((record): KnownRecord => ({ kind: 'DocumentLibrary', record })),
      ...folders.records.map((record): KnownRecord => ({ kind: 'DocumentFolder', record })),
      ...(folders.hasMore ? [] : files.records.map((record): KnownRecord => ({ kind: 'DocumentEntry', record }))),
    ]
    if (!isByField) return all
    const field = sort.slice('field:'.length)
    const compare = inOrder({ sort: isReversed ? '-value' : 'value', order: 'missing last' })
    const valued = all.map(each => ({ each, value: each.record.field_values?.[field] ?? null }))
    return valued.toSorted(compare).map(({ each }) => each)
  }, [libraries.records, folders.records, folders.hasMore, files.records, isByField, sort, isReversed])

  const lists: readonly RecordList<LibraryKind>[] = [libraries, folders, files]
  return {
    items: useNodes(known),
    isLoading: lists.some(({ isLoading, records }) => isLoading && !records.length) || favorites.isLoading,
    error: lists.find(({ error }) => error)?.error ?? (isFavorites ? favorites.error : null),
    hasMore: lists.some(({ hasMore }) => hasMore),
    loadMore: () => lists.find(({ hasMore }) => hasMore)?.loadMore(),
    reload: () => {
      for (const list of lists) list.reload()
      favorites.reload()
    },
  }
}
