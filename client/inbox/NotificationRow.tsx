import { InboxRowLink } from '#client/inbox/InboxRowLink.tsx'
import { useText } from '#client/inbox/shared/copy.ts'
import { changeInboxRow } from '#client/inbox/useInboxRowActions.ts'
import { useOpenInboxRow } from '#client/inbox/useOpenInboxRow.ts'
import { RiridaCheck } from '#client/ui/icons/RiridaCheck.ts'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import type { InboxRow } from '#common/inbox/inboxRows.ts'

interface NotificationRowProps {
  row: InboxRow
  /** Hears that the person has gone where it leads. */
  onOpen: () => void
}

/** What is new, in the list of the bell. */
export function NotificationRow({ row, onOpen }: NotificationRowProps) {
  const t = useText()
  const open = useOpenInboxRow()
  const follow = () => {
    onOpen()
    void open(row)
  }
  return (
    <li className="inbox-row" data-unread>
      <InboxRowLink row={row} open={follow} />
      <span className="inbox-row-tools">
        <RiridaIconButton label={t('Mark as read')} onClick={() => void changeInboxRow(row, 'mark_read')}>
          <RiridaCheck size={16} />
        </RiridaIconButton>
      </span>
    </li>
  )
}
