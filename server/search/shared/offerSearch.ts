import type { SearchResult } from '#common/search/results.ts'
import type { Call, Reading } from '#server/core/feature.ts'
import type { Settings } from '#server/core/settings.ts'

export type Find = (text: string, c: Call & Pick<Reading, 'everywhere'>) => Promise<SearchResult[]>

/** By the settings of each server: its features alone are asked. */
const finders = new WeakMap<Settings, Find[]>()

/** Finds what no kind of record can say alone, such as the mails of customers among all others. A feature offers it while it registers. */
export const offerSearch = (settings: Settings, find: Find) =>
  void finders.set(settings, [...(finders.get(settings) ?? []), find])

export const findOffered = async (settings: Settings, ...asked: Parameters<Find>) =>
  (await Promise.all((finders.get(settings) ?? []).map(find => find(...asked)))).flat()
