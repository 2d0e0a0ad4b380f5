import { type ReactNode, Suspense, useEffect, useState } from 'react'
import { useHasService } from '#client/core/access/useHasService.ts'
import { attachmentMediaUrl, normalizeAttachment } from '#client/core/files/attachments.ts'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import { localizeUiError } from '#client/core/text/localizeUiError.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { type ArchiveEntry, type DocumentPreview, loadDocumentPreview } from '#client/files/loadDocumentPreview.ts'
import { NotShown } from '#client/files/NotShown.tsx'
import { PageView } from '#client/files/PageView.tsx'
import { formatFileSize } from '#client/files/shared/fileSize.ts'
import { useText } from '#client/files/shared/lateCopy.ts'
import { TablesView } from '#client/files/TablesView.tsx'
import { RiridaFile } from '#client/ui/icons/RiridaFile.ts'
import { RiridaFolder } from '#client/ui/icons/RiridaFolder.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Spinner } from '#client/ui/loaders/Spinner.tsx'
import { fileKindOf } from '#common/files/fileKinds.ts'

const AttachmentPdfPreview = lazyPage(() => import('#client/files/AttachmentPdfPreview.tsx'), 'AttachmentPdfPreview')

/** A document, a text or what lies in an archive. `notShown` stands for all that needs its own program. */
export function DocumentView({ file, notShown }: { file: object; notShown: ReactNode }) {
  const t = useText()
  const { file_name, file_type } = normalizeAttachment(file)
  const address = attachmentMediaUrl(file)
  const kind = fileKindOf(file_name, file_type)
  const canPrint = useHasService('office')
  const { language } = useLanguage()
  const [preview, setPreview] = useState<DocumentPreview | null>()
  const [problem, setProblem] = useState<unknown>()
  const [attempts, setAttempts] = useState(0)

  useEffect(() => {
    const controller = new AbortController()
    const { signal } = controller
    loadDocumentPreview(address, kind, signal, { name: file_name, language, canPrint }).then(
      setPreview,
      error => signal.aborted || setProblem(error),
    )
    return () => controller.abort()
  }, [address, kind, file_name, language, canPrint, attempts])

  /** Another program may know the password, or make something of what is damaged. */
  const refuse = (error: unknown) =>
    error instanceof Error && /PDF|Password/.test(error.name) ? setPreview(null) : setProblem(error)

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
  if (preview?.kind === 'page') return <PageView html={preview.html} name={file_name} />
  if (preview?.kind === 'tables') return <TablesView tables={preview.tables} />
  if (preview?.kind === 'archive') return <ArchivePreviewList {...preview} />
  if (preview)
    return (
      <Suspense fallback={<Spinner />}>
        <AttachmentPdfPreview bytes={preview.bytes} fileName={file_name} onError={refuse} />
      </Suspense>
    )
  return <Spinner />
}

function ArchivePreviewList({ entries, truncated }: { entries: ArchiveEntry[]; truncated: boolean }) {
  const t = useText()
  const { language } = useLanguage()
  return (
    <div className="media-viewer-archive">
      <p>{entries.length === 1 ? t('1 item in archive') : t('{0} items in archive', entries.length)}</p>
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
