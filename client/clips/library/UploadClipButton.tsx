import { useRef } from 'react'
import { useText } from '#client/clips/copy.ts'
import { FileInput } from '#client/files/shared/FileInput.tsx'
import { RiridaUpload } from '#client/ui/icons/RiridaUpload.ts'
import { Button } from '#client/ui/kit/Button.tsx'

interface UploadClipButtonProps {
  onFiles: (files: File[]) => unknown
  disabled?: boolean
}

export function UploadClipButton({ onFiles, disabled }: UploadClipButtonProps) {
  const t = useText()
  const input = useRef<HTMLInputElement>(null)
  return (
    <>
      <Button variant="secondary" disabled={disabled} onClick={() => input.current?.click()}>
        <RiridaUpload size={16} />
        {t('Upload video')}
      </Button>
      <FileInput ref={input} accept="video/*" onFiles={onFiles} />
    </>
  )
}
