import { readFile, rename, writeFile } from 'node:fs/promises'
import type { JournalEntry } from '#common/crm/lifecycle/records.ts'
import { waitForTurn } from '#server/core/database/waitForTurn.ts'
import type { Changing } from '#server/core/feature.ts'
import { job } from '#server/core/jobs/jobs.ts'
import type { Settings } from '#server/core/settings.ts'
import { findHeads } from '#server/crm/lifecycle/queries.ts'

/** The last entry of a journal, as the server's operator keeps it apart from all backups. */
export type Anchor = Pick<JournalEntry, 'sequence' | 'hash'>
type Place = Pick<Settings, 'ERASURE_ANCHORS'>

export const keepAnchors = job('keepErasureAnchors', { everyMinutes: 60 })
/** Right after an erasure. */
export const noteAnchor = job('noteErasureAnchor')

/** The file has a line for each workspace: its id, the number of its last entry, and the hash of that. */
async function readAnchors(file: string) {
  const text = await readFile(file, 'utf8').catch((error: { code?: string }) => {
    if (error.code === 'ENOENT') return ''
    throw error
  })
  return new Map(
    text.split('\n').flatMap((line): [string, Anchor][] => {
      const [workspace, sequence, hash] = line.trim().split(/\s+/)
      return workspace && hash ? [[workspace, { sequence: Number(sequence), hash }]] : []
    }),
  )
}

/** Nothing if nobody has been erased there yet, and undefined if the server keeps none. */
export const readAnchor = async ({ ERASURE_ANCHORS: file }: Place, workspace: string) =>
  file ? ((await readAnchors(file)).get(workspace) ?? null) : undefined

/** Brings the file up to date. A database that was restored is older than it, and takes nothing back. */
export const writeAnchors = async ({ ERASURE_ANCHORS: file }: Place, { queries }: Pick<Changing, 'queries'>) => {
  if (!file) return
  await waitForTurn(queries, 'erasure anchors')
  const anchors = await readAnchors(file)
  let isNewer = false
  for (const { home, sequence, hash } of await findHeads(queries)) {
    if (sequence <= (anchors.get(home)?.sequence ?? 0)) continue
    anchors.set(home, { sequence, hash })
    isNewer = true
  }
  if (!isNewer) return
  const lines = [...anchors].map(([workspace, { sequence, hash }]) => `${workspace} ${sequence} ${hash}\n`)
  await writeFile(`${file}.new`, lines.join(''), { mode: 0o600 })
  await rename(`${file}.new`, file)
}
