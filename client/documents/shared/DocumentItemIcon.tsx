import { useLanguage } from '#client/core/text/useLanguage.ts'
import { RiridaArchive } from '#client/ui/icons/RiridaArchive.ts'
import { RiridaBook } from '#client/ui/icons/RiridaBook.ts'
import { RiridaFile } from '#client/ui/icons/RiridaFile.ts'
import { RiridaFileAudio } from '#client/ui/icons/RiridaFileAudio.ts'
import { RiridaFileSpreadsheet } from '#client/ui/icons/RiridaFileSpreadsheet.ts'
import { RiridaFolder } from '#client/ui/icons/RiridaFolder.ts'
import { RiridaImage } from '#client/ui/icons/RiridaImage.ts'
import { RiridaPlainDocs } from '#client/ui/icons/RiridaPlainDocs.ts'
import { RiridaPlay } from '#client/ui/icons/RiridaPlay.ts'
import { type DocumentFormat, documentItemFormat } from '#common/documents/documentItemFormat.ts'
import type { DocumentNode } from '#common/documents/documentNode.ts'

const icons: Record<DocumentFormat, typeof RiridaFile> = {
  library: RiridaBook,
  folder: RiridaFolder,
  spreadsheet: RiridaFileSpreadsheet,
  image: RiridaImage,
  video: RiridaPlay,
  audio: RiridaFileAudio,
  pdf: RiridaPlainDocs,
  text: RiridaPlainDocs,
  office: RiridaPlainDocs,
  archive: RiridaArchive,
  file: RiridaFile,
}

interface DocumentItemIconProps {
  item: Pick<DocumentNode, 'kind' | 'name' | 'mimeType'>
  size?: number
}

/** What sort of item it is. Words beside it say the same. */
export function DocumentItemIcon({ item, size = 16 }: DocumentItemIconProps) {
  const { language } = useLanguage()
  const Icon = icons[documentItemFormat(item, language).format]
  return <Icon size={size} aria-hidden />
}
