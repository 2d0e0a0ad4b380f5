import { createDialog } from '#client/ui/kit/createDialog.ts'

/** Plays the recording of a call over any page, with what was said in it. */
export const openRecording = createDialog<{ recordingId: string; workspaceId?: string }>(
  () => import('#client/meetings/transcripts/RecordingViewer.tsx'),
)
