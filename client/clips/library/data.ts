import { entities } from '#client/core/data/entities.ts'
import { callable } from '#client/core/data/serverFunctions.ts'
import * as functions from '#common/clips/library/functions.ts'
import type { Patch, RecordOf } from '#common/core/records.ts'

export const { noteClipView } = callable(functions)

/** The library shows clips of all workspaces of a person, so each write says where. */
type Placed = Pick<RecordOf<'ScreenClip'>, 'id' | 'workspace_id'>
const placeOf = ({ workspace_id }: Pick<Placed, 'workspace_id'>) => ({ workspace_id: workspace_id ?? undefined })

export const updateClip = (clip: Placed, patch: Patch<'ScreenClip'>) =>
  entities.ScreenClip.update(clip.id, { ...patch, ...placeOf(clip) })
export const deleteClip = (clip: Placed) => entities.ScreenClip.delete(clip.id, placeOf(clip))
export const deleteFolder = (folder: Placed) => entities.ScreenClipFolder.delete(folder.id, placeOf(folder))

export const addStar = (clip: Placed) => entities.ScreenClipStar.create({ clip_id: clip.id, ...placeOf(clip) })
export const removeStars = (stars: readonly Placed[]) =>
  Promise.all(stars.map(star => entities.ScreenClipStar.delete(star.id, placeOf(star))))

interface WantedFolder {
  /** Chosen by the device: asked twice for a new one, the server makes one. */
  id: string
  isNew: boolean
  name: string
  parent_folder_id: string | null
  workspace_id: string
  /** The clips that come into the folder, or leave it. */
  moved: readonly { clip: Placed; isInside: boolean }[]
}

export async function saveClipFolder({ id, isNew, moved, ...folder }: WantedFolder) {
  if (isNew) await entities.ScreenClipFolder.create({ id, ...folder })
  else await entities.ScreenClipFolder.update(id, folder)
  await Promise.all(moved.map(({ clip, isInside }) => updateClip(clip, { folder_id: isInside ? id : null })))
}
