import { join } from 'node:path'
import type * as functions from '#common/clips/functions.ts'
import type { InputOf } from '#common/core/functions.ts'
import { workFor } from '#server/calls/shared/workFor.ts'
import { forbidden, wrongInput } from '#server/core/errors.ts'
import type { Changing } from '#server/core/feature.ts'
import { addressOf, findSent, holdFile, type StoredFile, storeFile } from '#server/core/files/files.ts'
import { findPartialFile, joinRecording } from '#server/core/files/partialFiles.ts'
import { job, type Working } from '#server/core/jobs/jobs.ts'
import type { Settings } from '#server/core/settings.ts'

interface Recorded {
  clip: string
  /** The id under which its parts have gone up. */
  take: string
  workspace: string
  account: string
}

/** Makes a film of what has gone up, and gives it to its clip. */
export const joinClip = job<Recorded>('joinClip', { mostAtOnce: 3 })

const factsOf = ({ key, name, type, size, sha256 }: Omit<StoredFile, 'secret' | 'account' | 'isOpen'>) => ({
  file_url: addressOf(key),
  file_name: name,
  file_type: type,
  size,
  sha256,
  storage_provider: 'platform',
  storage_key: key,
})

export async function addClip({ file_url, ...draft }: InputOf<typeof functions.addClip>, c: Changing) {
  const [file] = await findSent(c.queries, c.caller.account, [file_url])
  if (!file) throw wrongInput('This file was not uploaded by you.')
  if (!file.type.startsWith('video/')) throw wrongInput('This is not a film.')
  holdFile(c.queries, file.key)
  const kind = { clip_type: 'uploaded_video', source: 'upload', quality: 'original' } as const
  return { clip: await c.asSystem.create('ScreenClip', { ...draft, ...kind, ...factsOf(file) }) }
}

export async function saveRecordedClip(
  { take, size, choices, ...draft }: InputOf<typeof functions.saveRecordedClip>,
  c: Changing,
) {
  const { account, email, workspace } = c.caller
  const [known] = await c.asSystem.list('ScreenClip', { query: { id: draft.id }, limit: 1 })
  if (known && known.created_by !== email) throw forbidden()
  if (known) return { received: size, ...(known.file_url && { clip: known }) }
  const partial = await findPartialFile(c.queries, { account, id: take })
  const received = partial?.purpose === 'clip' ? partial.received : 0
  if (received < size || !size) return { received }
  const clip = await c.asSystem.create('ScreenClip', { ...draft, ...choices, clip_type: 'screen_recording' })
  await c.start(joinClip, { clip: clip.id, take, workspace, account })
  return { received }
}

export const serveJoining =
  (settings: Settings) =>
  async ({ clip: id, take, workspace, account }: Recorded, { change }: Working) => {
    const find = async (records: Pick<Changing, 'list'>) =>
      (await records.list('ScreenClip', { query: { id }, limit: 1 }))[0]
    const clip = await change(system => find(system.systemIn(workspace)))
    if (!clip || clip.file_url) return // somebody has deleted it meanwhile
    const partial = await change(({ queries }) => findPartialFile(queries, { account, id: take }))
    if (!partial) throw new Error(`The recording of the clip ${id} is gone.`)
    const { file, length } = await joinRecording(join(settings.DATA_DIR, 'files'), partial)
    await change(async system => {
      const { c, inside } = await workFor(system, { workspace, account })
      if (!(await find(inside))) return
      const stored = await storeFile(c.queries, { ...file, account, name: partial.name, isOpen: false })
      await inside.update('ScreenClip', id, { ...factsOf(stored), ...length })
    })
  }
