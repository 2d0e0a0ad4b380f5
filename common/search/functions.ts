import { read } from '#common/core/functions.ts'
import type { SearchResult } from '#common/search/results.ts'

/**
 * Finds whatever the caller may read, in all their workspaces: of each kind a few, those with the words in their title
 * first. Each call goes out by itself, so that a search can be given up for the next one.
 */
export const universalSearch = read<
  (input: { scope: 'account'; query: string; limit?: number }) => { results: SearchResult[] }
>({ isDirect: true, isAccountWide: true })
