import { callable } from '#client/core/data/serverFunctions.ts'
import * as functions from '#common/clips/functions.ts'

export const { addClip, noteClipRecording, saveRecordedClip } = callable(functions, {
  noteClipRecording: { invalidate() {} }, // nothing that anybody reads
})
