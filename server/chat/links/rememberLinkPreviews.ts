import type { LinkPreview } from '#common/chat/functions.ts'
import { setWithLimit } from '#common/core/setWithLimit.ts'
import { readLinkPreview } from '#server/chat/links/readLinkPreview.ts'
import { fewOfEach } from '#server/core/jobs/fewAtOnce.ts'
import type { publicFetch } from '#server/core/outside/publicFetch.ts'

const HOUR_MS = 3_600_000
const MOST_KNOWN = 500

interface Known {
  until: number
  preview: Promise<LinkPreview | null>
}

/**
 * Asks each page once for all who read of it, and again after an hour, or after ten minutes if it has said nothing. Whoever reads of many
 * slow pages waits for these alone.
 */
export function rememberLinkPreviews(fetch: typeof publicFetch) {
  const known = new Map<string, Known>()
  const inLine = fewOfEach(8, 4)

  function begin(address: string, person: string) {
    const preview = readLinkPreview(person, address, fetch).catch(() => null) // nobody answers there
    const entry = { until: Date.now() + HOUR_MS, preview }
    setWithLimit(known, address, entry, MOST_KNOWN)
    void preview.then(found => found ?? (entry.until = Date.now() + HOUR_MS / 6))
    return preview
  }

  return async (link: string, person: string) => {
    const address = link.trim()
    const find = () => {
      const before = known.get(address)
      return before && before.until > Date.now() ? before.preview : undefined
    }
    return find() ?? inLine(person, () => find() ?? begin(address, person)) // somebody else may have asked meanwhile
  }
}
