import { type ChangeEvent, useRef, useState } from 'react'
import { RiridaAttachment } from '#client/ui/icons/RiridaAttachment.ts'
import { RiridaClose } from '#client/ui/icons/RiridaClose.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { ErrorNotice } from '#client/ui/kit/ErrorNotice.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { attachedFilesOf, attachFiles } from '#client/vault/items/fields/attachedFiles.ts'
import { useText } from '#client/vault/items/fields/copy.ts'

interface VaultFilesInputProps {
  value: unknown
  onChange: (value: unknown) => void
}

/** Puts files into an item. They are encrypted with it. */
export function VaultFilesInput({ value, onChange }: VaultFilesInputProps) {
  const t = useText()
  const picker = useRef<HTMLInputElement>(null)
  const [problem, setProblem] = useState<unknown>()
  const files = attachedFilesOf(value)

  async function choose({ target }: ChangeEvent<HTMLInputElement>) {
    const chosen = [...(target.files ?? [])]
    target.value = '' // so that the same file can be chosen again
    if (!chosen.length) return
    try {
      onChange(await attachFiles(files, chosen))
      setProblem(undefined)
    } catch (error) {
      setProblem(error)
    }
  }

  return (
    <div className="vault-files">
      {files.map(({ name }, at) => (
        <span key={at}>
          <bdi>{name || t('File')}</bdi>
          <RiridaIconButton
            label={t('Remove {0}', name || t('File'))}
            onClick={() => onChange(files.filter((_, other) => other !== at))}
          >
            <RiridaClose size={14} />
          </RiridaIconButton>
        </span>
      ))}
      <input ref={picker} type="file" multiple hidden onChange={event => void choose(event)} />
      <Button type="button" variant="secondary" onClick={() => picker.current?.click()}>
        <RiridaAttachment size={16} />
        {t('Add encrypted file')}
      </Button>
      <ErrorNotice error={problem} />
    </div>
  )
}
