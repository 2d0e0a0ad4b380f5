import { refusal } from '#server/core/errors.ts'

export const noFilm = refusal(409, 'NO_FILM', 'The film is still on its way.')
export const noTranscript = refusal(409, 'NO_TRANSCRIPT', 'This clip has no transcript yet.')
export const transcriptChanged = refusal(
  409,
  'TRANSCRIPT_CHANGED',
  'Somebody else has changed the transcript. Copy what you have written, and look at theirs.',
)
