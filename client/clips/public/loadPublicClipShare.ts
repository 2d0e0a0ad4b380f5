import { type ClipShare, clipShares } from '#client/core/data/publicReads.ts'
import { setWithLimit } from '#common/core/setWithLimit.ts'

const LIFETIME_MS = 300_000
const MOST = 40

const known = new Map<string, { expiresAt: number; read: Promise<ClipShare> }>()

/** What a link opens, asked for once however many messages hold it. After a failure the next one asks again. */
export function loadPublicClipShare(token: string, link = '') {
  const key = `${token}\n${link}`
  for (const [each, { expiresAt }] of known) if (expiresAt <= Date.now()) known.delete(each)
  const entry = known.get(key)
  if (entry) return entry.read
  const read = clipShares.get(token, { publicUrl: link || undefined }).then(share => {
    if (!share.items.length) throw new Error('This shared clip is empty.')
    return share
  })
  read.catch(() => known.delete(key))
  setWithLimit(known, key, { expiresAt: Date.now() + LIFETIME_MS, read }, MOST)
  return read
}
