import { SEARCH_RESULT_KINDS, type SearchResult, type SearchResultKind } from '#common/search/results.ts'

export interface SearchGroup {
  key: SearchResultKind
  results: SearchResult[]
}

/** What belongs under the same heading, in the order of the headings. A newer server may find what nobody here knows. */
export function groupSearchResults(results: readonly SearchResult[]): SearchGroup[] {
  const keyOf = ({ kind }: SearchResult) => (SEARCH_RESULT_KINDS.includes(kind) ? kind : 'other')
  return SEARCH_RESULT_KINDS.map(key => ({ key, results: results.filter(result => keyOf(result) === key) })).filter(
    group => group.results.length > 0,
  )
}
