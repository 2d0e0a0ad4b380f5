import { useRef } from 'react'
import { useText } from '#client/documents/shared/copy.ts'
import { FileInput } from '#client/files/shared/FileInput.tsx'
import { RiridaUpload } from '#client/ui/icons/RiridaUpload.ts'
import { Button } from '#client/ui/kit/Button.tsx'

export function UploadButton({ onFiles }: { onFiles: (files: File[]) => unknown }) {
  const t = useText()
  const input = useRef<HTMLInputElement>(null)
  return (
    <>
      <Button type="button" aria-label={t('Upload')} onClick={() => input.current?.click()}>
        <RiridaUpload size={16} />
        {t('Upload')}
      </Button>
      <FileInput ref={input} onFiles={onFiles} />
    </>
  )
}
