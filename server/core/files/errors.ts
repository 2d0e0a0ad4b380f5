import { refusal } from '#server/core/errors.ts'

export const fileTooLarge = refusal(413, 'FILE_TOO_LARGE', 'A file can have up to {0} MB.')
export const downloadClosed = refusal(403, 'DOCUMENT_DOWNLOAD_DENIED', 'This file can not be downloaded.')
export const diskFull = refusal(507, 'DISK_FULL', 'The server has no room left. Please tell whoever runs it.')
export const tooManyFiles = refusal(
  429,
  'TOO_MANY_FILES',
  'These are too many large files for one day. Please go on tomorrow.',
)
