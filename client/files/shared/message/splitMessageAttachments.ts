import { normalizeAttachment } from '#client/core/files/attachments.ts'
import { kindOfFile } from '#client/files/shared/storedFiles.ts'

/** A message holds no more. */
export const MAX_MESSAGE_ATTACHMENTS = 10

/** Pictures and films are there to be looked at, unless somebody has sent them as files. */
export function splitMessageAttachments<File extends object>(files: readonly File[]) {
  const isMedia = (file: File) =>
    !normalizeAttachment(file).send_as_file && ['image', 'video'].includes(kindOfFile(file))
  const shown = files.slice(0, MAX_MESSAGE_ATTACHMENTS)
  return { media: shown.filter(isMedia), other: shown.filter(file => !isMedia(file)) }
}

const WIDEST = 360
const HIGHEST = 400

/** How wide a picture is in a message: never larger than it is, nor higher than a part of the screen. */
export const chatImageWidth = (width: number, height: number) => Math.min(WIDEST, width, (HIGHEST * width) / height)
