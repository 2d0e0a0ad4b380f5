import { useId, useRef, useState } from 'react'
import { FileTiles } from '#client/files/shared/FileTiles.tsx'
import type { useUploads } from '#client/files/shared/useUploads.ts'
import { useText } from '#client/support/copy.ts'
import { RiridaAttachment } from '#client/ui/icons/RiridaAttachment.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'

const mostBytes = 25 * 1024 * 1024

/** Takes one file along with what somebody writes. Another one takes its place. */
export function SupportAttachmentPicker({ uploads }: { uploads: ReturnType<typeof useUploads> }) {
  const t = useText()
  const id = useId()
  const input = useRef<HTMLInputElement>(null)
  const [isTooLarge, setIsTooLarge] = useState(false)
  const { files, add, remove } = uploads

  function choose(file: File | undefined) {
    if (!file) return
    setIsTooLarge(file.size > mostBytes)
    if (file.size > mostBytes) return
    for (const { id } of files) remove(id)
    void add([file])
  }
  return (
    <div className="grid gap-sm">
      <FileTiles files={files} onRemove={({ id }) => remove(id)} />
      {isTooLarge && <Notice tone="danger">{t('File exceeds 25 MB.')}</Notice>}
      <Button
        type="button"
        variant="ghost"
        size="sm"
        className="justify-self-start"
        onClick={() => input.current?.click()}
      >
        <RiridaAttachment size={16} />
        {t('Attachment (up to 25 MB)')}
      </Button>
      <input
        ref={input}
        id={id}
        type="file"
        hidden
        aria-label={t('Attachment (up to 25 MB)')}
        onChange={({ target }) => {
          const [file] = target.files ?? []
          target.value = '' // so that the same file can be chosen again
          choose(file)
        }}
      />
    </div>
  )
}
