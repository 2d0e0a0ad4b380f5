import { type ReactNode, useRef } from 'react'
import { useText } from '#client/files/shared/copy.ts'
import { FileInput } from '#client/files/shared/FileInput.tsx'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'

interface FileButtonProps {
  onFiles: (files: File[]) => unknown
  label?: string
  accept?: string
  disabled?: boolean
  children?: ReactNode
}

/** Opens the choice of files. */
export function FileButton({ onFiles, label, accept, disabled, children }: FileButtonProps) {
  const t = useText()
  const input = useRef<HTMLInputElement>(null)
  return (
    <>
      <RiridaIconButton label={label ?? t('Add files')} disabled={disabled} onClick={() => input.current?.click()}>
        {children ?? <RiridaPlus size={16} />}
      </RiridaIconButton>
      <FileInput ref={input} accept={accept} onFiles={onFiles} />
    </>
  )
}
