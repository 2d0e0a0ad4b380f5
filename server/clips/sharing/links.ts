import type { endClipLinks } from '#common/clips/sharing/functions.ts'
import type { InputOf } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'
import { clipsBelow } from '#server/clips/sharing/clipsBelow.ts'
import { newToken } from '#server/core/accounts/links.ts'
import { linkExpired, wrongInput } from '#server/core/errors.ts'
import type { Changing, Reading } from '#server/core/feature.ts'
import { findFiles, grantViewing } from '#server/core/files/files.ts'
import { endPublicLinks, listPublicLinks, makePublicLink, openPublicLink } from '#server/sharing/shared/publicLinks.ts'

export const PURPOSE = 'clips'
const HOUR_MS = 3_600_000
/** How long a film is says the device that has sent it. */
const LONGEST_MS = 12 * HOUR_MS
/** Of a folder. */
const MOST_SHOWN = 500

type Shared = 'ScreenClip' | 'ScreenClipFolder'

function read({ clip_id, folder_id }: { clip_id?: string; folder_id?: string }): [kind: Shared, id: string] {
  if (!clip_id === !folder_id) throw wrongInput('Name either a clip or a folder.')
  return folder_id ? ['ScreenClipFolder', folder_id] : ['ScreenClip', clip_id!]
}

const countMakers = (links: { maker: string }[]) => new Set(links.map(({ maker }) => maker)).size

/** Says at the clip or folder how many people have made links to it. */
const noteLinks = (c: Changing, kind: Shared, id: string) =>
  c.asSystem.update(kind, id, async () => ({ link_count: countMakers(await listPublicLinks(c, PURPOSE, id)) }))

/**
 * Makes an address that opens a clip, or a folder, to whoever has it. It lasts until somebody ends it: it stands in tickets and messages
 * that are read years later.
 */
export async function makeClipLink(named: { clip_id?: string; folder_id?: string }, c: Changing) {
  const [kind, id] = read(named)
  await c.check(kind, id, kind === 'ScreenClip' ? 'COMMENT' : 'EDIT')
  const record = { id, workspace_id: c.caller.workspace }
  const token = await makePublicLink(c, { purpose: PURPOSE, kind, record, from: 'colleague', token: newToken(24) })
  await noteLinks(c, kind, id)
  return { token }
}

/** Whoever manages the clip ends all links to it, and everybody those that they have made. */
export async function endLinks(named: InputOf<typeof endClipLinks>, c: Changing) {
  const [kind, id] = read(named)
  await c.check(kind, id, 'VIEW')
  const isManager = await c.holds(kind, id, kind === 'ScreenClip' ? 'MANAGE' : 'EDIT')
  const links = await listPublicLinks(c, PURPOSE, id)
  const ended = links.filter(({ maker }) => isManager || maker === c.caller.account)
  await endPublicLinks(c, ended)
  await noteLinks(c, kind, id)
  return { ended: countMakers(ended), left: countMakers(links) - countMakers(ended) }
}

/** What somebody sees who has a link, signed in or not: as much as whoever has made it sees by now, and nothing private of others. */
export async function readClipShare(token: string, c: Reading) {
  const { kind, record, own, maker } = await openPublicLink<Shared>(c, PURPOSE, token)
  if (kind === 'ScreenClip') {
    const clip = record as RecordOf<'ScreenClip'>
    if (clip.is_private && clip.created_by !== maker!.email) throw linkExpired()
    return { type: 'clip' as const, name: clip.name, items: await toItems(c, [clip]) }
  }
  const clips = await clipsBelow(own, record as RecordOf<'ScreenClipFolder'>, MOST_SHOWN)
  const open = clips.filter(({ is_private }) => !is_private)
  return { type: 'folder' as const, name: record.name, items: await toItems(c, open) }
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
