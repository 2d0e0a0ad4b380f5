import './MediaViewer.css'
import { type KeyboardEvent, lazy, type PointerEvent, type ReactNode, Suspense, useEffect, useState } from 'react'
import { attachmentDownloadUrl, attachmentMediaUrl, normalizeAttachment } from '#client/core/files/attachments.ts'
import { downloadFile } from '#client/core/files/downloads.ts'
import { openFile } from '#client/core/files/openFile.ts'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { AttachmentMedia } from '#client/files/shared/AttachmentMedia.tsx'
import { useText } from '#client/files/shared/copy.ts'
import { fileIcons } from '#client/files/shared/fileIcons.ts'
import { formatFileSize } from '#client/files/shared/fileSize.ts'
import {
  type ArchiveEntry,
  type DocumentPreview,
  loadDocumentPreview,
} from '#client/files/shared/loadDocumentPreview.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { RiridaChevronLeft } from '#client/ui/icons/RiridaChevronLeft.ts'
import { RiridaChevronRight } from '#client/ui/icons/RiridaChevronRight.ts'
import { RiridaClose } from '#client/ui/icons/RiridaClose.ts'
import { RiridaDownload } from '#client/ui/icons/RiridaDownload.ts'
import { RiridaExternal } from '#client/ui/icons/RiridaExternal.ts'
import { RiridaFile } from '#client/ui/icons/RiridaFile.ts'
import { RiridaFolder } from '#client/ui/icons/RiridaFolder.ts'
import { RiridaZoomIn } from '#client/ui/icons/RiridaZoomIn.ts'
import { RiridaZoomOut } from '#client/ui/icons/RiridaZoomOut.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Dialog, DialogContent, DialogTitle } from '#client/ui/kit/Dialog.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { Spinner } from '#client/ui/loaders/Spinner.tsx'
import { fileKindOf } from '#common/files/fileKinds.ts'

const AttachmentPdfPreview = lazy(() => import('#client/files/shared/AttachmentPdfPreview.tsx'))

export interface MediaViewerProps<File extends object = object> {
  /** Those that one can go through from here. */
  files: readonly File[]
  file: File
  onShow: (file: File) => void
  onClose: () => void
}

/** Files over the page, one at a time. */
export default function MediaViewerModal({ files, file, onShow, onClose }: MediaViewerProps) {
  const t = useText()
  const { language } = useLanguage()
  const [zoom, setZoom] = useState(1)
  const { file_name, file_type, size } = normalizeAttachment(file)
  const kind = fileKindOf(file_name, file_type)
  const at = files.indexOf(file)
  const [before, after] = [files[at - 1], files[at + 1]]

  function show(next: object | undefined) {
    if (!next) return
    setZoom(1)
    onShow(next)
  }
  function answerKey(event: KeyboardEvent) {
    // Within a player or a text the arrows have their own meaning.
    if (!['ArrowLeft', 'ArrowRight'].includes(event.key) || event.target instanceof HTMLMediaElement || zoom > 1) return
    const isForward = (event.key === 'ArrowRight') === (document.documentElement.dir !== 'rtl')
    show(isForward ? after : before)
  }
  const save = () =>
    attempt(() => downloadFile(attachmentDownloadUrl(file), file_name), { failed: t('The file could not be saved') })
  const open = () =>
    attempt(() => openFile(attachmentMediaUrl(file), file_name, file_type), {
      failed: t('The file could not be opened'),
    })

  const notShown = (
    <NotShown kind={kind} text={t('This file cannot be shown here. Save it to open it with its own program.')}>
      <Button onClick={save}>{t('Download')}</Button>
    </NotShown>
  )
  return (
    <Dialog open onOpenChange={isOpen => isOpen || onClose()}>
      <DialogContent
        className="media-viewer"
        hideCloseButton
        aria-describedby={undefined}
        onKeyDown={answerKey}
        onPointerDown={event => event.stopPropagation()} // else it is as if somebody pressed the message under it
      >
        <header className="media-viewer-head">
          <DialogTitle title={file_name}>
            <bdi>{file_name}</bdi>
          </DialogTitle>
          {size > 0 && <small>{formatFileSize(size, language)}</small>}
          <span className="media-viewer-tools">
            {kind === 'image' && (
              <>
                <RiridaIconButton label={t('Zoom out')} disabled={zoom <= 1} onClick={() => setZoom(zoom - 0.5)}>
                  <RiridaZoomOut size={16} />
                </RiridaIconButton>
                <RiridaIconButton label={t('Zoom in')} disabled={zoom >= 3} onClick={() => setZoom(zoom + 0.5)}>
                  <RiridaZoomIn size={16} />
                </RiridaIconButton>
              </>
            )}
            <RiridaIconButton label={t('Open in a new tab')} onClick={open}>
              <RiridaExternal size={16} />
            </RiridaIconButton>
            <RiridaIconButton label={t('Download')} onClick={save}>
              <RiridaDownload size={16} />
            </RiridaIconButton>
            <RiridaIconButton label={t('Close')} onClick={onClose}>
              <RiridaClose size={16} />
            </RiridaIconButton>
          </span>
        </header>
        <div className="media-viewer-body" data-kind={kind} data-zoomed={zoom > 1 || undefined} onPointerDown={pan}>
          {kind === 'image' || kind === 'video' || kind === 'audio' ? (
            <div key={at} className="media-viewer-media" style={{ width: `${zoom * 100}%`, height: `${zoom * 100}%` }}>
              <AttachmentMedia file={file} kind={kind} fallback={notShown} />
            </div>
          ) : (
            <DocumentView key={at} file={file} notShown={notShown} />
          )}
        </div>
        {before && (
          <RiridaIconButton label={t('Previous file')} className="media-viewer-before" onClick={() => show(before)}>
            <RiridaChevronLeft size={20} className="rtl:-scale-x-100" />
          </RiridaIconButton>
        )}
        {after && (
          <RiridaIconButton label={t('Next file')} className="media-viewer-after" onClick={() => show(after)}>
            <RiridaChevronRight size={20} className="rtl:-scale-x-100" />
          </RiridaIconButton>
        )}
      </DialogContent>
    </Dialog>
  )
}

/** Moves an enlarged picture with the mouse. Fingers scroll it by themselves. */
function pan(event: PointerEvent<HTMLElement>) {
  const { currentTarget: area, pointerType, button, pointerId } = event
  if (pointerType !== 'mouse' || button !== 0 || !area.dataset.zoomed) return
  area.setPointerCapture(pointerId)
  const move = ({ movementX, movementY }: globalThis.PointerEvent) => area.scrollBy(-movementX, -movementY)
  area.addEventListener('pointermove', move)
  area.addEventListener('lostpointercapture', () => area.removeEventListener('pointermove', move), { once: true })
}

function NotShown({ kind, text, children }: { kind: keyof typeof fileIcons; text: string; children?: ReactNode }) {
  const Icon = fileIcons[kind]
  return (
    <div className="media-viewer-nothing">
      <Icon size={32} />
      <p>{text}</p>
      {children}
    </div>
  )
}

function DocumentView({ file, notShown }: { file: object; notShown: ReactNode }) {
  const t = useText()
  const { file_name, file_type } = normalizeAttachment(file)
  const address = attachmentMediaUrl(file)
  const kind = fileKindOf(file_name, file_type)
  const [preview, setPreview] = useState<DocumentPreview | null>()
  const [problem, setProblem] = useState<unknown>()
  const [attempts, setAttempts] = useState(0)

  useEffect(() => {
    const controller = new AbortController()
    const { signal } = controller
    loadDocumentPreview(address, kind, signal).then(setPreview, error => signal.aborted || setProblem(error))
    return () => controller.abort()
  }, [address, kind, attempts])

  if (problem)
    return (
      <NotShown kind={kind} text={localizeUiError(problem)}>
        <Button
          onClick={() => {
            setProblem(undefined)
            setPreview(undefined)
            setAttempts(attempts + 1)
          }}
        >
          {t('Try again')}
        </Button>
      </NotShown>
    )
  if (preview === null) return notShown
  if (preview?.kind === 'text')
    return (
      <pre dir="auto" className="media-viewer-text">
        {preview.text}
      </pre>
    )
  if (preview?.kind === 'archive') return <ArchivePreviewList {...preview} />
  if (preview)
    return (
      <Suspense fallback={<Spinner />}>
        <AttachmentPdfPreview bytes={preview.bytes} fileName={file_name} onError={setProblem} />
      </Suspense>
    )
  return <Spinner />
}

function ArchivePreviewList({ entries, truncated }: { entries: ArchiveEntry[]; truncated: boolean }) {
  const t = useText()
  const { language } = useLanguage()
  return (
    <div className="media-viewer-archive">
      <p>{t('{0} items in archive', entries.length)}</p>
      <ul>
        {entries.map(({ name, size, directory }) => (
          <li key={name}>
            {directory ? <RiridaFolder size={16} /> : <RiridaFile size={16} />}
            <bdi>{name}</bdi>
            {!directory && <small>{formatFileSize(size, language)}</small>}
          </li>
        ))}
      </ul>
      {truncated && <output>{t('Showing the first 2,000 items.')}</output>}
    </div>
  )
}
