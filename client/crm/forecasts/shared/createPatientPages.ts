import type { AnyRecord } from '#client/core/data/changes.ts'
import { createLivePages } from '#client/core/data/createLivePages.ts'
import type { Kind } from '#common/core/records.ts'
import type { Page } from '#common/core/search.ts'

/** What others change is read a little later, and not by all browsers of a workspace at the same moment. */
const patience = () => 3000 + Math.random() * 4000

/** A long list for which the server looks at very many records of these kinds: it does not do so again for every change of one of them. */
export function createPatientPages<Row extends AnyRecord>(
  read: (after: string | null, limit?: number) => Promise<Page<Row>>,
  kinds: readonly Kind[],
) {
  let timer: ReturnType<typeof setTimeout> | undefined
  const pages = createLivePages(read, ({ entity, phase }) => {
    if (!kinds.includes(entity)) return false
    if (phase) return true
    timer ??= setTimeout(() => {
      timer = undefined
      if (pages.isWatched()) pages.reload()
    }, patience())
    return false
  })
  return pages
}
