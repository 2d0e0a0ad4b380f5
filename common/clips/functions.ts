import type { RecordingChoices } from '#common/clips/records.ts'
import { change } from '#common/core/functions.ts'
import type { RecordOf } from '#common/core/records.ts'

type Clip = RecordOf<'ScreenClip'>

export interface NewClip extends Partial<Pick<Clip, 'is_private' | 'folder_id'>> {
  workspace_id?: string
  /** Chosen by the device, a UUID: under the same one there is never a second clip. */
  id: string
  name: string
  duration_ms: number
}

/** Tells the rules of the workspace that somebody records a clip. */
export const noteClipRecording = change<
  (input: Pick<NewClip, 'workspace_id' | 'id' | 'name' | 'is_private'>) => object
>({ cooldownMs: 0 })

/** Makes a clip of a film that the caller has uploaded for the purpose "clip". */
export const addClip = change<(input: NewClip & { file_url: string }) => { clip: Clip }>()

/**
 * Makes a clip of a recording, which has gone up in parts under the id `take` while it was made. It answers how many of its bytes
 * have arrived, and is asked again until the clip has its `file_url`.
 */
export const saveRecordedClip = change<
  (input: NewClip & { take: string; size: number; choices: RecordingChoices }) => { received: number; clip?: Clip }
>({ cooldownMs: 0 })
