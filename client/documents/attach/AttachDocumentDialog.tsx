import '#client/documents/attach/attach.css'
import { useState } from 'react'
import { useRecords } from '#client/core/data/useRecords.ts'
import { fetchFileBlob } from '#client/core/files/downloads.ts'
import { resolveApiUrl } from '#client/core/http/resolveApiUrl.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { openLibraryFile } from '#client/documents/data.ts'
import { useText } from '#client/documents/shared/copy.ts'
import { DocumentItemIcon } from '#client/documents/shared/DocumentItemIcon.tsx'
import { checkSize } from '#client/files/shared/uploadFiles.tsx'
import type { useUploads } from '#client/files/shared/useUploads.ts'
import { useSettled } from '#client/ui/command/useSettled.ts'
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

/** People choose files of the library. What they write gets copies: its readers may not reach the library. */
export default function AttachDocumentDialog({ uploads, onClose }: AttachDocumentProps) {
  const t = useText()
  const { language } = useLanguage()
  const workspaceId = uploads.target.workspaceId ?? undefined
  const [typed, setTyped] = useState('')
  const text = useSettled(typed.trim())
  const search = { text, sort: '-updated_date', limit: 50, projection: 'document_list' } as const
  const { records, isLoading, error } = useRecords('DocumentEntry', search, { workspaceId })
  const [chosen, setChosen] = useState<readonly RecordOf<'DocumentEntry'>[]>([])
  const isChosen = ({ id }: { id: string }) => chosen.some(each => each.id === id)
  // Those that were chosen stay in sight, whatever somebody looks for next.
  const shown = [...chosen, ...records.filter(each => each.available !== false && !isChosen(each))]

  async function copy({ id, name, mime_type, size }: RecordOf<'DocumentEntry'>) {
    await checkSize({ size: size ?? 0 }, uploads.target.purpose)
    const { path } = await openLibraryFile({ workspace_id: workspaceId, id, download: true })
    const blob = await fetchFileBlob(resolveApiUrl(path))
    return new File([blob], name, { type: mime_type ?? blob.type })
  }
  async function attach() {
    const files: File[] = []
    for (const each of chosen) files.push(await copy(each))
    void uploads.add(files)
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
              <DocumentItemIcon item={{ kind: 'FILE', name: each.name, mimeType: each.mime_type ?? '' }} />
              <bdi className="truncate">{each.name}</bdi>
              <small>{formatDocumentSize(each.size, language)}</small>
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
