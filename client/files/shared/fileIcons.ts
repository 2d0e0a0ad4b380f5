import { RiridaArchive } from '#client/ui/icons/RiridaArchive.ts'
import { RiridaDocs } from '#client/ui/icons/RiridaDocs.ts'
import { RiridaFile } from '#client/ui/icons/RiridaFile.ts'
import { RiridaFileAudio } from '#client/ui/icons/RiridaFileAudio.ts'
import { RiridaImage } from '#client/ui/icons/RiridaImage.ts'
import { RiridaPlay } from '#client/ui/icons/RiridaPlay.ts'
import type { FileKind } from '#common/files/fileKinds.ts'

export const fileIcons: Record<FileKind, typeof RiridaFile> = {
  image: RiridaImage,
  video: RiridaPlay,
  audio: RiridaFileAudio,
  pdf: RiridaDocs,
  text: RiridaDocs,
  office: RiridaDocs,
  archive: RiridaArchive,
  file: RiridaFile,
}
