import { type ReactNode, useRef } from 'react'
import { useText } from '#client/files/shared/copy.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'

interface FileButtonProps {
  onFiles: (files: File[]) => unknown
  label?: string
  accept?: string
  disabled?: boolean
  children?: ReactNode
}

/** Lets people choose files. Phones offer their camera and their pictures too. */
export function FileButton({ onFiles, label, accept, disabled, children }: FileButtonProps) {
  const t = useText()
  const input = useRef<HTMLInputElement>(null)
  return (
    <>
      <RiridaIconButton label={label ?? t('Add files')} disabled={disabled} onClick={() => input.current?.click()}>
        {children ?? <RiridaPlus size={16} />}
      </RiridaIconButton>
      <input
        ref={input}
        type="file"
        multiple
        hidden
        accept={accept}
        onChange={({ target }) => {
          const files = [...(target.files ?? [])]
          target.value = '' // so that the same file can be chosen again
          if (files.length) onFiles(files)
        }}
      />
    </>
  )
}
