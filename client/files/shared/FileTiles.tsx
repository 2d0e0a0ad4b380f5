import './Files.css'
import { type ReactNode, useState } from 'react'
import { attachmentFileName, attachmentMediaUrl, normalizeAttachment } from '#client/core/files/attachments.ts'
import { isAttachmentUploading, type UploadEntry } from '#client/core/files/uploadEntries.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { AttachmentUploadProgress } from '#client/files/shared/AttachmentUploadProgress.tsx'
import { useText } from '#client/files/shared/copy.ts'
import { DeferredMediaViewer } from '#client/files/shared/DeferredMediaViewer.tsx'
import { fileIcons } from '#client/files/shared/fileIcons.ts'
import { formatFileSize } from '#client/files/shared/fileSize.ts'
import { apiFilePreviewUrl } from '#client/files/shared/storedFiles.ts'
import { localPictureOf } from '#client/files/shared/uploadFiles.tsx'
import { RiridaClose } from '#client/ui/icons/RiridaClose.ts'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { fileKindOf } from '#common/files/fileKinds.ts'

/** A file of a record, or one that is still on its way. */
export type ShownFile = object & { id?: string }

/** It is the same file, also when the record that names it has changed meanwhile. */
const keyOf = (file: ShownFile) => file.id ?? attachmentMediaUrl(file)

interface FileTilesProps<File extends ShownFile> {
  files: readonly File[]
  /** Without it nobody can take one away. */
  onRemove?: (file: File) => unknown
  /** As in a message, where people look at pictures without opening them. */
  isLarge?: boolean
  /** Stands behind the last one. */
  children?: ReactNode
}

/** Files as small pictures with their names. Each opens over the page, and from there the others too. */
export function FileTiles<File extends ShownFile>({ files, onRemove, isLarge, children }: FileTilesProps<File>) {
  const [opened, setOpened] = useState('')
  if (!files.length && !children) return
  const ready = files.filter(file => !isAttachmentUploading(file))
  const show = (file: File) => setOpened(keyOf(file))
  return (
    <>
      <ul className="file-tiles" data-large={isLarge || undefined}>
        {files.map(file => (
          <FileTile key={keyOf(file)} file={file} open={() => show(file)} onRemove={onRemove} />
        ))}
        {children && <li>{children}</li>}
      </ul>
      <DeferredMediaViewer
        files={ready}
        file={ready.find(file => keyOf(file) === opened)}
        onShow={show}
        onClose={() => setOpened('')}
      />
    </>
  )
}

interface FileTileProps<File extends ShownFile> extends Pick<FileTilesProps<File>, 'onRemove'> {
  file: File
  open: () => void
}

function FileTile<File extends ShownFile>({ file, open, onRemove }: FileTileProps<File>) {
  const t = useText()
  const { language } = useLanguage()
  const name = attachmentFileName(file)
  const { size } = normalizeAttachment(file)
  const isUploading = isAttachmentUploading(file)
  return (
    <li className="file-tile">
      <button
        type="button"
        className="file-tile-open"
        disabled={isUploading}
        aria-label={t('Open {0}', name)}
        onClick={open}
      >
        <FilePicture file={file} />
        <span className="file-tile-name" title={name}>
          <bdi>{name}</bdi>
        </span>
        {!isUploading && size > 0 && <small>{formatFileSize(size, language)}</small>}
      </button>
      {isUploading && <AttachmentUploadProgress attachment={file as Partial<UploadEntry>} label={name} />}
      {onRemove && (
        <RiridaIconButton
          label={isUploading ? t('Cancel {0}', name) : t('Remove {0}', name)}
          className="file-tile-remove"
          onClick={() => onRemove(file)}
        >
          <RiridaClose size={14} />
        </RiridaIconButton>
      )}
    </li>
  )
}

/** A small picture of a picture, and the sign of its kind for everything else. */
function FilePicture({ file }: { file: ShownFile }) {
  const { file_name, file_type } = normalizeAttachment(file)
  const kind = fileKindOf(file_name, file_type)
  const { local_preview_url = localPictureOf(file.id) } = file as Partial<UploadEntry>
  const [failed, setFailed] = useState<readonly string[]>([])
  // A browser may not know what the server can turn into a picture.
  const pictures = [local_preview_url, kind === 'image' && apiFilePreviewUrl(file)]
  const picture = pictures.find(each => each && !failed.includes(each))
  const Icon = fileIcons[kind]
  return (
    <span className="file-tile-view">
      {picture ? (
        <img src={picture} alt="" loading="lazy" decoding="async" onError={() => setFailed([...failed, picture])} />
      ) : (
        <Icon size={20} />
      )}
    </span>
  )
}
