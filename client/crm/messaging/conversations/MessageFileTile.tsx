import { downloadFile } from '#client/core/files/downloads.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { fetchMessageFile } from '#client/crm/messaging/channels/data.ts'
import { useText } from '#client/crm/messaging/conversations/copy.ts'
import { formatFileSize } from '#client/files/shared/fileSize.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { RiridaDownload } from '#client/ui/icons/RiridaDownload.ts'
import { RiridaFile } from '#client/ui/icons/RiridaFile.ts'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { joinFacts } from '#common/core/text/joinFacts.ts'
import type { MessageFile } from '#common/crm/messaging/conversations/records.ts'

/** What a stranger has sent is only saved, and never opened here. */
export function MessageFileTile({ message_id, file }: { message_id: string; file: MessageFile }) {
  const t = useText()
  const { language } = useLanguage()
  const { id: file_id, name, size } = file
  async function save() {
    const address = file.url ?? (await fetchMessageFile({ message_id, file_id })).file_url
    await downloadFile(address, name)
  }
  return (
    <div className="crm-talk-file">
      <RiridaFile size={18} aria-hidden />
      <span>
        <bdi>{name}</bdi>
        <small>
          {joinFacts([size ? formatFileSize(size, language) : '', t('File has not been scanned for malware.')])}
        </small>
      </span>
      <RiridaIconButton
        label={t('Download {0}', name)}
        onClick={() => void attempt(save, { failed: t('This file is unavailable.') })}
      >
        <RiridaDownload size={16} />
      </RiridaIconButton>
    </div>
  )
}
