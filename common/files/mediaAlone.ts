import { noticeIn } from '#common/core/text/activity/copy.ts'
import type { Language } from '#common/core/text/language.ts'
import { fileKindOf, isVoiceNoteAttachment } from '#common/files/fileKinds.ts'
import { namesOfFiles } from '#common/files/namesOfFiles.ts'

interface Said {
  body_text?: string | null
  attachments?: readonly object[] | null
}

export type MediaKind = 'image' | 'video'

/** Whether somebody has sent a picture or film without a word. Nobody knows these by the names that cameras give them. */
export function mediaAlone({ body_text, attachments }: Said): MediaKind | undefined {
  const [first] = (attachments ?? []) as { file_name?: string; file_type?: string; send_as_file?: boolean }[]
  if (!first || first.send_as_file || isVoiceNoteAttachment(first)) return
  if (body_text?.replace(/^↪ /, '') !== namesOfFiles(attachments!)) return
  const kind = fileKindOf(first.file_name, first.file_type)
  return kind === 'image' || kind === 'video' ? kind : undefined
}

export const sayMedia = (kind: MediaKind, language: Language) =>
  noticeIn(language)(kind === 'image' ? 'Sent a photo' : 'Sent a video')
