import { isVoiceNoteAttachment } from '#common/files/fileKinds.ts'

export function fileNameOf(file: object) {
  const { file_name } = file as { file_name?: unknown }
  return typeof file_name === 'string' ? file_name : ''
}

/** All that a file is found by: its name, its title and what was written under it. */
export function labelsOfFile(file: object) {
  const { title, caption } = file as { title?: unknown; caption?: unknown }
  const labels = [fileNameOf(file), title, caption].filter(label => typeof label === 'string' && label.trim())
  return [...new Set(labels as string[])]
}

/** A recording has a name that nobody has given it: how long somebody speaks says more, in every language. */
function titleOf(file: object) {
  if (!isVoiceNoteAttachment(file)) return fileNameOf(file)
  const seconds = Math.floor(Number((file as { duration_ms?: unknown }).duration_ms) / 1000) || 0
  return `🎤 ${Math.floor(seconds / 60)}:${String(seconds % 60).padStart(2, '0')}`
}

/** What stands for a text where somebody has sent files alone. */
export const namesOfFiles = (files: readonly object[]) => files.map(titleOf).join(', ')
