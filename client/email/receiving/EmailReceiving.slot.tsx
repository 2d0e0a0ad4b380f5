import { AutomaticReceiveStatus } from '#client/email/receiving/AutomaticReceiveStatus.tsx'
import { useText } from '#client/email/receiving/copy.ts'
import { useMailboxWatch } from '#client/email/shared/useMailboxWatch.ts'
import { Popover, PopoverContent, PopoverTrigger } from '#client/ui/kit/Popover.tsx'
import type { RecordOf } from '#common/core/records.ts'

/** The address of the open mailbox, whose new mail comes at once from now on. It opens how that goes. */
export default function EmailReceiving({ mailbox }: { mailbox: RecordOf<'MailboxConnection'> }) {
  const t = useText()
  useMailboxWatch(mailbox)
  return (
    <Popover>
      <PopoverTrigger>
        <button type="button" title={t('Automatic receiving')} className="truncate">
          <bdi className="block truncate">{mailbox.address}</bdi>
        </button>
      </PopoverTrigger>
      <PopoverContent>
        <AutomaticReceiveStatus key={mailbox.id} mailboxId={mailbox.id} />
      </PopoverContent>
    </Popover>
  )
}
