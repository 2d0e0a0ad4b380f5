import { entities } from '#client/core/data/entities.ts'
import { callable } from '#client/core/data/serverFunctions.ts'
import * as functions from '#common/clips/notes/functions.ts'
import type { Draft } from '#common/core/records.ts'

export const { generateClipChapters, saveClipTranscript, summarizeClip, writeClipDown } = callable(functions)

type InWorkspace = { workspace_id?: string }
export const addClipChapter = (chapter: Draft<'ScreenClipChapter'> & InWorkspace) =>
  entities.ScreenClipChapter.create(chapter)
export const addClipAnnotation = (note: Draft<'ScreenClipAnnotation'> & InWorkspace) =>
  entities.ScreenClipAnnotation.create(note)
export const removeMark = (kind: 'ScreenClipChapter' | 'ScreenClipAnnotation', id: string, place: InWorkspace) =>
  entities[kind].delete(id, place)
