import { addClip } from '#client/clips/data.ts'
import { addMissingPicture } from '#client/clips/shared/addMissingPicture.ts'
import { describeFilm } from '#client/clips/shared/describeFilm.ts'
import { goOnWithAll } from '#client/files/shared/goOnWithAll.ts'
import type { StoredFile } from '#client/files/shared/storedFiles.ts'
import type { UploadTarget } from '#client/files/shared/uploadFiles.tsx'

const PREFIX = 'clips:'

/** The films that somebody uploads to a workspace go by this name until they are clips. */
export const uploadsTo = (workspaceId: string) => PREFIX + workspaceId

/** Each upload is one clip, however often its answer is lost. */
const idOf = (address: string) => {
  const key = /[0-9a-f]{64}/.exec(address)?.[0] ?? ''
  return key ? key.replace(/^(.{8})(.{4}).(.{3}).(.{3})(.{12}).*/, '$1-$2-4$3-8$4-$5') : crypto.randomUUID()
}

/** Makes a clip of an uploaded film. Its still picture follows. */
export async function addFilm(
  { file_url, file_name }: Pick<StoredFile, 'file_url' | 'file_name'>,
  workspace_id: string,
  more: { is_private?: boolean } = {},
) {
  const film = await describeFilm(file_url, workspace_id)
  const { duration_ms } = film
  const name = (file_name.replace(/\.[^.]*$/, '').trim() || 'Clip').slice(0, 300)
  const { clip } = await addClip({ ...more, workspace_id, id: idOf(file_url), name, duration_ms, file_url })
  addMissingPicture(clip, film)
  return clip
}

export const clipTarget = (workspace_id: string): UploadTarget => ({
  purpose: 'clip',
  workspaceId: workspace_id,
  onUploaded: file => addFilm(file, workspace_id),
})

/** Goes on with films that an earlier page has left half-way. */
export const goOnWithClips = () => goOnWithAll(PREFIX, editor => clipTarget(editor.slice(PREFIX.length)))
