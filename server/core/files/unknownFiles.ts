import { access, mkdir, readdir, rename, rm, stat } from 'node:fs/promises'
import { join } from 'node:path'
import type { Queries } from '#server/core/database/database.ts'
import { findKnownKeys } from '#server/core/files/files.ts'

const DAY_MS = 86_400_000
/** Until somebody has noticed that files are missing, and has put the right database back. */
const KEPT_MS = 30 * DAY_MS

/** In the folder itself: servers may share that, and it may be a disk of its own. */
const placeIn = (folder: string) => join(folder, 'unknown')

/** A disk has files of its own, which are none of ours. */
const filesIn = async (folder: string) => (await readdir(folder)).filter(name => /^[0-9a-f]{64}/.test(name))

/** Nothing lies aside until something was put there. */
const filesAside = (folder: string) => filesIn(placeIn(folder)).catch(() => [])

export const hasFiles = async (folder: string) =>
  (await filesIn(folder)).length > 0 || (await filesAside(folder)).length > 0

/**
 * Puts aside what the database doesn't know, such as what is left of an upload that a killed server had not finished, and deletes it a month
 * later. The files may belong to another database: this one could be an older copy that somebody has started by mistake.
 */
export async function putUnknownAside(queries: Queries, folder: string) {
  const place = placeIn(folder)
  await mkdir(place, { recursive: true })
  for (const name of await filesIn(place)) {
    const { ctimeMs: movedAt } = await stat(join(place, name)) // to move a file leaves its `mtime` as it was
    if (Date.now() - movedAt > KEPT_MS) await rm(join(place, name))
  }
  const names = await filesIn(folder)
  const known = new Set(await findKnownKeys(queries, names))
  for (const name of names.filter(name => !known.has(name))) {
    const isArriving = Date.now() - (await stat(join(folder, name))).mtimeMs < DAY_MS
    if (!isArriving) await rename(join(folder, name), join(place, name))
  }
}

/** Brings back those that the database knows again. */
export async function bringBackKnown(queries: Queries, folder: string) {
  const place = placeIn(folder)
  const waiting = await filesAside(folder)
  if (!waiting.length) return
  for (const key of await findKnownKeys(queries, waiting)) {
    // A device may have gone on sending it meanwhile, and another server may just have brought it back.
    const isThere = await access(join(folder, key)).then(
      () => true,
      () => false,
    )
    if (!isThere) await rename(join(place, key), join(folder, key))
  }
}
