import type { LinkPreview } from '#common/chat/functions.ts'
import { readLinkPreview } from '#server/chat/links/readLinkPreview.ts'
import { fewAtOnce } from '#server/core/jobs/fewAtOnce.ts'
import type { publicFetch } from '#server/core/outside/publicFetch.ts'

const HOUR_MS = 3_600_000
const MOST_KNOWN = 500

/** Asks each page once for all who read of it, and again after an hour, or after ten minutes if it has said nothing. */
export function rememberLinkPreviews(fetch: typeof publicFetch) {
  const known = new Map<string, { until: number; preview: Promise<LinkPreview | null> }>()
  const inLine = fewAtOnce(8)

  return (link: string) => {
    const address = link.trim()
    const before = known.get(address)
    if (before && before.until > Date.now()) return before.preview
    const preview = inLine(() => readLinkPreview(address, fetch)).catch(() => null) // nobody answers there
    const entry = { until: Date.now() + HOUR_MS, preview }
    known.delete(address)
    known.set(address, entry)
    if (known.size > MOST_KNOWN) known.delete(known.keys().next().value!)
    void preview.then(found => found ?? (entry.until = Date.now() + HOUR_MS / 6))
    return preview
  }
}
