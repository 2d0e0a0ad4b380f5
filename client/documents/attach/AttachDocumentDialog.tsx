import '#client/documents/attach/attach.css'
import { useState } from 'react'
import { useRecords } from '#client/core/data/useRecords.ts'
import { fetchFileBlob } from '#client/core/files/downloads.ts'
import { resolveApiUrl } from '#client/core/http/resolveApiUrl.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { openLibraryFile } from '#client/documents/data.ts'
import { printDoc } from '#client/documents/docs/data.ts'
import { useText } from '#client/documents/shared/copy.ts'
import { DocumentItemIcon } from '#client/documents/shared/DocumentItemIcon.tsx'
import { checkSize } from '#client/files/shared/uploadFiles.tsx'
import type { useUploads } from '#client/files/shared/useUploads.ts'
import { useSettled } from '#client/ui/command/useSettled.ts'
import { RiridaDocs } from '#client/ui/icons/RiridaDocs.ts'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { RiridaSearchInput } from '#client/ui/kit/RiridaSearchInput.tsx'
import { WaitingRows } from '#client/ui/loaders/WaitingRows.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { formatDocumentSize } from '#common/documents/formatDocument.ts'

interface AttachDocumentProps {
  uploads: ReturnType<typeof useUploads>
  onClose: () => void
}

/** A file of a library, or a document that people have written here. */
type Offered = RecordOf<'DocumentEntry'> | RecordOf<'Doc'>

const isWritten = (each: Offered): each is RecordOf<'Doc'> => 'title' in each

/**
 * People choose files of the libraries, and documents, which become PDFs. What they write gets copies: its readers may not reach
 * the originals.
 */
export default function AttachDocumentDialog({ uploads, onClose }: AttachDocumentProps) {
  const t = useText()
  const { language } = useLanguage()
  const workspaceId = uploads.target.workspaceId ?? undefined
  const [typed, setTyped] = useState('')
  const text = useSettled(typed.trim())
  const search = { text, sort: '-updated_date', limit: 50, projection: 'document_list' } as const
  const files = useRecords('DocumentEntry', search, { workspaceId })
  const docs = useRecords('Doc', { ...search, projection: 'doc_list' }, { workspaceId })
  const isLoading = files.isLoading || docs.isLoading
  const error = files.error ?? docs.error
  const found: Offered[] = [...files.records.filter(({ available }) => available !== false), ...docs.records]
  const [chosen, setChosen] = useState<readonly Offered[]>([])
  const isChosen = ({ id }: { id: string }) => chosen.some(each => each.id === id)
  // Those that were chosen stay in sight, whatever somebody looks for next.
  const latest = found.toSorted((one, other) => other.updated_date.localeCompare(one.updated_date))
  const shown = [...chosen, ...latest.filter(each => !isChosen(each))]

  async function copy(each: Offered) {
    if (isWritten(each)) {
      const { file_url, file_name } = await printDoc({ doc_id: each.id })
      return new File([await fetchFileBlob(resolveApiUrl(file_url))], file_name, { type: 'application/pdf' })
    }
    const { id, name, mime_type, size } = each
    await checkSize({ size: size ?? 0 }, uploads.target.purpose)
    const { path } = await openLibraryFile({ workspace_id: workspaceId, id, download: true })
    const blob = await fetchFileBlob(resolveApiUrl(path))
    return new File([blob], name, { type: mime_type ?? blob.type })
  }
  async function attach() {
    const copies: File[] = []
    for (const each of chosen) copies.push(await copy(each))
    void uploads.add(copies)
  }

  return (
    <FormDialog
      title={t('Attach document')}
      saveLabel={t('Attach')}
      canSave={chosen.length > 0 && chosen.length <= uploads.getRoom()}
      save={attach}
      onClose={onClose}
    >
      <RiridaSearchInput
        aria-label={t('Search all libraries')}
        placeholder={t('Search all libraries')}
        value={typed}
        onChange={event => setTyped(event.target.value)}
      />
      <ul className="attach-documents">
        {shown.map(each => (
          <li key={each.id}>
            <label>
              <Checkbox
                checked={isChosen(each)}
                onCheckedChange={isOn =>
                  setChosen(now => (isOn ? [...now, each] : now.filter(({ id }) => id !== each.id)))
                }
              />
              {isWritten(each) ? (
                <>
                  <RiridaDocs size={16} aria-hidden />
                  <bdi className="truncate">{each.title}</bdi>
                  <small>{t('PDF')}</small>
                </>
              ) : (
                <>
                  <DocumentItemIcon item={{ kind: 'FILE', name: each.name, mimeType: each.mime_type ?? '' }} />
                  <bdi className="truncate">{each.name}</bdi>
                  <small>{formatDocumentSize(each.size, language)}</small>
                </>
              )}
            </label>
          </li>
        ))}
      </ul>
      {!shown.length &&
        (isLoading ? (
          <WaitingRows className="h-row" />
        ) : (
          <p>{error ? t('The files could not be read.') : t('Nothing fits')}</p>
        ))}
    </FormDialog>
  )
}
