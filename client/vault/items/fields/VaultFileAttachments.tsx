import { useState } from 'react'
import { createPageAddress, downloadBlob } from '#client/core/files/downloads.ts'
import { openFile } from '#client/core/files/openFile.ts'
import { RiridaDownload } from '#client/ui/icons/RiridaDownload.ts'
import { RiridaFile } from '#client/ui/icons/RiridaFile.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { type AttachedFile, attachedFilesOf, blobOf } from '#client/vault/items/fields/attachedFiles.ts'
import { useText } from '#client/vault/items/fields/copy.ts'

/** The files of an item, to open and to save. */
export function VaultFileAttachments({ value }: { value: unknown }) {
  const t = useText()
  const [problem, setProblem] = useState('')

  async function attempt(work: () => Promise<unknown>, failed: string) {
    setProblem('')
    try {
      await work()
    } catch {
      setProblem(failed)
    }
  }
  const nameOf = ({ name }: AttachedFile) => name || t('File')
  const open = (file: AttachedFile) =>
    attempt(
      async () => openFile(createPageAddress(blobOf(file)), nameOf(file), file.mimeType),
      t('Could not open the file. You can download a copy.'),
    )
  const save = (file: AttachedFile) =>
    attempt(async () => downloadBlob(blobOf(file), nameOf(file)), t('Could not save the file.'))

  return (
    <div className="vault-files">
      {attachedFilesOf(value)
        .filter(({ dataUrl }) => dataUrl.startsWith('data:'))
        .map((file, at) => (
          <span key={at}>
            <Button type="button" variant="ghost" size="sm" onClick={() => void open(file)}>
              <RiridaFile size={14} />
              <bdi>{nameOf(file)}</bdi>
            </Button>
            <RiridaIconButton label={t('Download')} onClick={() => void save(file)}>
              <RiridaDownload size={14} />
            </RiridaIconButton>
          </span>
        ))}
      {problem && <Notice tone="danger">{problem}</Notice>}
    </div>
  )
}
