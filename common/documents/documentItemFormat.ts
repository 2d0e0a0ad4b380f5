import { type Language, pickLanguageText } from '#common/core/text/language.ts'
import type { DocumentNode } from '#common/documents/documentNode.ts'
import { type FileKind, fileKindOf } from '#common/files/fileKinds.ts'

export type DocumentFormat = 'library' | 'folder' | 'spreadsheet' | FileKind

const labels: Record<DocumentFormat, [en: string, fa: string, tr: string]> = {
  library: ['Library', 'کتابخانه', 'Kitaplık'],
  folder: ['Folder', 'پوشه', 'Klasör'],
  spreadsheet: ['Spreadsheet', 'صفحه گسترده', 'Hesap tablosu'],
  image: ['Image', 'تصویر', 'Görsel'],
  video: ['Video', 'ویدیو', 'Video'],
  audio: ['Audio', 'صوت', 'Ses'],
  pdf: ['PDF', 'PDF', 'PDF'],
  text: ['Text', 'متن', 'Metin'],
  office: ['Document', 'سند', 'Belge'],
  archive: ['Archive', 'فایل فشرده', 'Arşiv dosyası'],
  file: ['File', 'فایل', 'Dosya'],
}

function findFormat({ kind, name, mimeType = '' }: Pick<DocumentNode, 'kind' | 'name' | 'mimeType'>): DocumentFormat {
  if (kind === 'LIBRARY') return 'library'
  if (kind === 'FOLDER') return 'folder'
  if (/\.(xlsx?|ods|csv|numbers)$/i.test(name) || /spreadsheet|excel|csv/i.test(mimeType)) return 'spreadsheet'
  return fileKindOf(name, mimeType)
}

/** What an item is, and what people call that. */
export function documentItemFormat(item: Pick<DocumentNode, 'kind' | 'name' | 'mimeType'>, language: Language) {
  const format = findFormat(item)
  return { format, label: pickLanguageText(language, ...labels[format]) }
}
