import { refusal } from '#server/core/errors.ts'

export const messageNotWaiting = refusal(404, 'NOT_FOUND', 'This message no longer waits to be sent.')
export const messagingBlocked = refusal(403, 'MESSAGING_BLOCKED', 'Messaging is blocked in this conversation.')
export const fileGone = refusal(409, 'FILE_GONE', 'One of the files is no longer there. Please choose it again.')
export const noSuchPerson = refusal(404, 'NO_SUCH_PERSON', 'Nobody has an account with the address {0}.')
export const notTranscribed = refusal(409, 'NOT_TRANSCRIBED', 'Could not transcribe this note. Try again.')
export const notTranslated = refusal(409, 'NOT_TRANSLATED', 'The text could not be translated. Please try again later.')
export const seenLongAgo = refusal(403, 'SEEN_LONG_AGO', 'Messages cannot be changed seven days after they are seen.')
export const transcriptionNotConfigured = refusal(409, 'NOT_CONFIGURED', 'Transcription is not configured')
export const translationNotConfigured = refusal(409, 'NOT_CONFIGURED', 'This server does not translate texts yet.')
export const voiceNoteTooLarge = refusal(409, 'VOICE_NOTE_TOO_LARGE', 'Choose a voice note smaller than 24 MB.')
