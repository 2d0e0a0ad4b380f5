import { downloadFile } from '#client/core/files/downloads.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/crm/messaging/channels/copy.ts'
import { fetchMessageFile } from '#client/crm/messaging/channels/data.ts'
import { formatFileSize } from '#client/files/shared/fileSize.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { RiridaDownload } from '#client/ui/icons/RiridaDownload.ts'
import { RiridaFile } from '#client/ui/icons/RiridaFile.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { joinFacts } from '#common/core/text/joinFacts.ts'
import type { MessageFile } from '#common/crm/messaging/conversations/records.ts'

/** What a customer has sent along. Nobody has looked at it yet: colleagues save it, and this page never shows it. */
export function MessageFiles({ message: { id, files = [] } }: { message: RecordOf<'CrmMessage'> }) {
  const t = useText()
  const { language } = useLanguage()
  const save = async (file: MessageFile) => {
    const url = file.url ?? (await fetchMessageFile({ message_id: id, file_id: file.id })).file_url
    await downloadFile(`${url}?download=1`, file.name)
  }
  return files.map(file => (
    <Button
      key={file.id}
      variant="outline"
      className="mt-xs h-auto max-w-full py-sm"
      onClick={() => attempt(() => save(file), { failed: t('This file is unavailable.') })}
    >
      <RiridaFile size={16} />
      <span className="min-w-0 text-start">
        <bdi className="block truncate">{file.name}</bdi>
        <span className="block type-caption whitespace-normal text-muted">
          {joinFacts([!!file.size && formatFileSize(file.size, language), t('File has not been scanned for malware.')])}
        </span>
      </span>
      <RiridaDownload size={16} />
    </Button>
  ))
}
