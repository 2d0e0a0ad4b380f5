import { randomBytes } from 'node:crypto'
import type { endClipLinks } from '#common/clips/sharing/functions.ts'
import type { InputOf } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import { readSharingRules } from '#server/admin/shared/workspaceRules.ts'
import { clipsBelow } from '#server/clips/sharing/clipsBelow.ts'
import { clipLinksClosed } from '#server/clips/sharing/errors.ts'
import { closeLinks, makeLink, openLink } from '#server/core/accounts/links.ts'
import { linkExpired, wrongInput } from '#server/core/errors.ts'
import type { Changing, Reading } from '#server/core/feature.ts'
import { findFiles, grantViewing } from '#server/core/files/files.ts'
import { openColleagues } from '#server/core/reach/colleagues.ts'

const PURPOSE = 'clips'
const HOUR_MS = 3_600_000
/** How long a film is says the device that has sent it. */
const LONGEST_MS = 12 * HOUR_MS
/** Of a folder. */
const MOST_SHOWN = 500
/** Such a link lasts until somebody ends it: it stands in tickets and messages that are read years later. */
const forever = new Date('9999-01-01')

const subjectOf = ({ workspace_id, id }: RecordOf<'ScreenClipLink'>) => `${workspace_id}/${id}`

interface Named {
  clip_id?: string
  folder_id?: string
}

/** Makes an address that opens a clip, or a folder, to whoever has it. Only its hash is kept, so each is a new one. */
export async function makeClipLink({ clip_id, folder_id }: Named, c: Changing) {
  if (folder_id) await c.check('ScreenClipFolder', folder_id, 'EDIT')
  else await c.check('ScreenClip', clip_id ?? '', 'COMMENT')
  const rules = await readSharingRules(c)
  if (rules.block_public_sharing || rules.private_attachment_links) throw clipLinksClosed()
  const about = folder_id ? { folder_id } : { clip_id }
  const query = { ...about, created_by: c.caller.email }
  const [known] = await c.asSystem.list('ScreenClipLink', { query, limit: 1 })
  const link = known ?? (await c.asSystem.create('ScreenClipLink', about))
  // As many characters as the address takes.
  const token = randomBytes(24).toString('base64url')
  return { token: await makeLink(c.queries, PURPOSE, subjectOf(link), forever, token) }
}

/** Whoever manages the clip ends all links to it, and everybody those that they have made. */
export async function endLinks({ clip_id, folder_id }: InputOf<typeof endClipLinks>, c: Changing) {
  if (!clip_id === !folder_id) throw wrongInput('Name either a clip or a folder.')
  const [kind, id] = folder_id ? (['ScreenClipFolder', folder_id] as const) : (['ScreenClip', clip_id!] as const)
  await c.check(kind, id, 'VIEW')
  const isManager = await c.holds(kind, id, folder_id ? 'EDIT' : 'MANAGE')
  const query = folder_id ? { folder_id } : { clip_id }
  const links = await c.asSystem.list('ScreenClipLink', { query, limit: 10_000 })
  const ended = links.filter(({ created_by }) => isManager || created_by === c.caller.email)
  for (const link of ended) {
    await closeLinks(c.queries, PURPOSE, subjectOf(link))
    await c.asSystem.remove('ScreenClipLink', link.id)
  }
  return { ended: ended.length, left: links.length - ended.length }
}

/** What somebody sees who has a link, signed in or not: as much as whoever has made it sees by now. */
export async function readClipShare(token: string, c: Reading) {
  const [workspace = '', id = ''] = (await openLink(c.queries, PURPOSE, token)).split('/')
  const inside = c.systemIn(workspace)
  const [link] = await inside.list('ScreenClipLink', { query: { id }, limit: 1 })
  // What was made before the owner closed all links is closed too.
  if (!link || (await readSharingRules(c, workspace)).private_attachment_links) throw linkExpired()
  const maker = await (await openColleagues(c.queries, workspace)).find(link.created_by)
  if (!maker) throw linkExpired()

  if (link.clip_id) {
    const clips = await inside.list('ScreenClip', { query: { id: link.clip_id }, limit: 1 })
    const seen = clips.filter(
      ({ is_private, created_by }) => created_by === maker.email || (!is_private && (maker.standing || maker.isOwner)),
    )
    if (!seen.length) throw linkExpired()
    return { type: 'clip' as const, name: seen[0]!.name, items: await toItems(c, seen) }
  }
  const [folder] = await inside.list('ScreenClipFolder', { query: { id: link.folder_id ?? '' }, limit: 1 })
  if (!folder || !(maker.standing || maker.isOwner)) throw linkExpired()
  const clips = await clipsBelow(inside, folder, MOST_SHOWN)
  const open = clips.filter(({ is_private }) => !is_private)
  return { type: 'folder' as const, name: folder.name, items: await toItems(c, open) }
}

/** Their films open for as long as they take, and an hour. */
async function toItems({ queries }: Reading, clips: RecordOf<'ScreenClip'>[]) {
  const files = await findFiles(
    queries,
    clips.flatMap(({ storage_key }) => storage_key ?? []),
  )
  return clips.flatMap(({ id, name, file_type, duration_ms, storage_key }) => {
    const file = files.find(({ key }) => key === storage_key)
    if (!file) return [] // it is still on its way
    const lifetimeMs = Math.min(duration_ms, LONGEST_MS) + HOUR_MS
    return {
      id,
      name,
      mime_type: file_type,
      duration_ms,
      playback_url: grantViewing(file, { lifetimeMs, isDownload: false }),
      download_url: grantViewing(file, { lifetimeMs, isDownload: true }),
    }
  })
}
