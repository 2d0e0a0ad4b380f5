import type { ReactNode } from 'react'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useMomentLabel } from '#client/core/text/useDayLabel.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/inbox/shared/copy.ts'
import { useInboxWords } from '#client/inbox/shared/useInboxWords.ts'
import { changeInboxRow } from '#client/inbox/useInboxRowActions.ts'
import { useOpenInboxRow } from '#client/inbox/useOpenInboxRow.ts'
import { RiridaCheck } from '#client/ui/icons/RiridaCheck.ts'
import { RiridaNotifications } from '#client/ui/icons/RiridaNotifications.ts'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { PersonAvatar } from '#client/ui/people/PersonAvatar.tsx'
import { usePersonOf } from '#client/ui/people/usePersonOf.ts'
import { WidgetRow } from '#client/ui/widgets/WidgetRow.tsx'
import { directionOf } from '#common/core/text/language.ts'
import type { InboxRow } from '#common/inbox/inboxRows.ts'
import { linkOf } from '#common/inbox/placeOf.ts'

interface InboxWidgetRowProps {
  row: InboxRow
  /** What stands there in place of the person and the time. */
  mark?: ReactNode
  detail?: string
}

/** A notification in one line: who, what and when. */
export function InboxWidgetRow({ row, mark, detail }: InboxWidgetRowProps) {
  const t = useText()
  const { language } = useLanguage()
  const momentLabel = useMomentLabel()
  const open = useOpenInboxRow()
  const { item, unreadCount } = row
  const { actor_email: email, source_workspace_id: workspace } = item
  const personOf = usePersonOf(workspace)
  const { title, preview } = useInboxWords(item)
  return (
    <li className="widget-line">
      <WidgetRow
        to={linkOf(item) ?? createPageUrl('InboxItem', { item_id: item.id })}
        mark={
          mark ?? (email ? <PersonAvatar profile={personOf(email)} size={22} /> : <RiridaNotifications size={16} />)
        }
        title={preview && preview !== title ? `${title} · ${preview}` : title}
        titleDir={directionOf(language)}
        detail={detail ?? momentLabel(item.told_at)}
        isUnread={unreadCount > 0}
        onClick={event => {
          if (event.metaKey || event.ctrlKey || event.shiftKey) return
          event.preventDefault()
          void open(row)
        }}
      />
      {unreadCount > 0 && (
        <RiridaIconButton
          label={`${t('Mark as read')} · ${title}`}
          onClick={() => void changeInboxRow(row, 'mark_read')}
        >
          <RiridaCheck size={16} />
        </RiridaIconButton>
      )}
    </li>
  )
}
