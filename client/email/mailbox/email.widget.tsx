/*
 * Draws one row for each mailbox that is still connected, as far as `rows` allows, and links it to
 * that mailbox's page in its own workspace. The names come from the records and the unread numbers
 * from the shared mailCounts store, so a change in either draws the rows again.
 */
import { useSyncExternalStore } from 'react'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/email/mailbox/copy.ts'
import { mailCounts } from '#client/email/shared/mailCounts.ts'
import { RiridaMail } from '#client/ui/icons/RiridaMail.ts'
import { mailboxPageHref } from '#client/ui/text/inAppLinks.ts'
import { WidgetContent } from '#client/ui/widgets/WidgetContent.tsx'
import type { WidgetProps } from '#client/ui/widgets/WidgetProps.ts'
import { WidgetRow } from '#client/ui/widgets/WidgetRow.tsx'

/** The mailboxes of the person, with what is unread there. */
export default function EmailWidget({ rows }: WidgetProps) {
  const t = useText()
  const { language } = useLanguage()
  const list = useRecords('MailboxConnection', { sort: 'name', limit: 1000 })
  const { counted } = useSyncExternalStore(mailCounts.subscribe, mailCounts.getSnapshot)
  // Filtered before the check for emptiness and the cut to `rows`, so a disconnected mailbox
  // neither takes up a row nor keeps the empty text away.
  const mailboxes = list.records.filter(({ disconnectedAt }) => !disconnectedAt)
  return (
    <WidgetContent from={list} isFilled={mailboxes.length > 0} empty={t('No mailbox is connected yet.')}>
      {mailboxes.slice(0, rows).map(({ id, name, address, workspace_id }) => {
        // Stays 0 while there are no counts, or none for this mailbox. Then `detail` is false, and
        // the row shows no number instead of a "0".
        const unread = counted?.unread[id] ?? 0
        return (
          <WidgetRow
            key={id}
            to={mailboxPageHref(workspace_id!, id)}
            mark={<RiridaMail size={16} />}
            title={name || address}
            detail={unread > 0 && unread.toLocaleString(language)}
            isUnread={unread > 0}
          />
        )
      })}
    </WidgetContent>
  )
}
