import { useState } from 'react'
import { downloadFile } from '#client/core/files/downloads.ts'
import { resolveApiUrl } from '#client/core/http/resolveApiUrl.ts'
import { useText } from '#client/documents/docs/copy.ts'
import { printDoc } from '#client/documents/docs/data.ts'
import { useDocEditing } from '#client/documents/docs/useDocEditing.ts'
import { EditRequestAction } from '#client/sharing/shared/EditRequestAction.tsx'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { RiridaFileDown } from '#client/ui/icons/RiridaFileDown.ts'
import { RiridaMore } from '#client/ui/icons/RiridaMore.ts'
import {
  DropdownMenu,
  DropdownMenuContent,
  DropdownMenuItem,
  DropdownMenuTrigger,
} from '#client/ui/kit/DropdownMenu.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import type { RecordOf } from '#common/core/records.ts'

/** What else can be done with an open document. */
export function DocMenu({ doc, mayEdit }: { doc: RecordOf<'Doc'>; mayEdit: boolean }) {
  const { id } = doc
  const t = useText()
  const { isSaving, saveFirst } = useDocEditing(doc)
  const [isPrinting, setIsPrinting] = useState(false)
  async function download() {
    if (!(await saveFirst())) return
    setIsPrinting(true)
    const print = async () => {
      const { file_url, file_name } = await printDoc({ doc_id: id })
      await downloadFile(resolveApiUrl(file_url), file_name)
    }
    await attempt(print, { failed: t('The PDF could not be created.') })
    setIsPrinting(false)
  }
  return (
    <DropdownMenu>
      <DropdownMenuTrigger>
        <RiridaIconButton label={t('More')}>
          <RiridaMore size={16} />
        </RiridaIconButton>
      </DropdownMenuTrigger>
      <DropdownMenuContent align="end">
        <DropdownMenuItem disabled={isPrinting || isSaving} onSelect={() => void download()}>
          <RiridaFileDown size={16} />
          {t('Download PDF')}
        </DropdownMenuItem>
        {!mayEdit && <EditRequestAction kind="Doc" id={id} />}
      </DropdownMenuContent>
    </DropdownMenu>
  )
}
