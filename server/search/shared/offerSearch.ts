import type { SearchResult } from '#common/search/results.ts'
import type { Call, Reading } from '#server/core/feature.ts'

export type Find = (text: string, c: Call & Pick<Reading, 'everywhere'>) => Promise<SearchResult[]>

const finders = new Set<Find>()

/** Finds what no kind of record can say alone, such as the mails of customers among all others. A feature offers it while it registers. */
export const offerSearch = (find: Find) => void finders.add(find)

export const findOffered = async (...asked: Parameters<Find>) =>
  (await Promise.all([...finders].map(find => find(...asked)))).flat()
