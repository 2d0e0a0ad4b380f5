import '#client/core/files/copy.ts'

const messages = {
  NO_ADDRESS: 'A downloadable file URL is required.',
  NO_FILE_ADDRESS: 'A file URL is required.',
  NO_BLOB: 'A downloadable Blob is required.',
  NO_BROWSER_DOWNLOAD: 'Browser download is unavailable.',
  INCOMPLETE_DOWNLOAD: 'Download was incomplete. Try again.',
  NO_WINDOW: 'The file window could not be opened.',
  NO_VIEWER: 'No browser viewer is available for this file.',
  NO_TICKET: 'Invalid media ticket',
  UPLOAD_NOT_CONFIRMED: 'The file upload was not confirmed. Please retry the upload.',
}

export const fileError = (code: keyof typeof messages, message = messages[code]) =>
  Object.assign(new Error(message), { code })

/** The browser has a viewer for such files, but not for this one. */
export const unsupportedMedia = () => fileError('NO_VIEWER', 'Unsupported media type.')

/** `data` is what the server said, for callers that asked for it. */
export const downloadError = (status: number, data?: object) =>
  Object.assign(new Error(`Download failed with status ${status}.`), data && { response: { status, data } })
