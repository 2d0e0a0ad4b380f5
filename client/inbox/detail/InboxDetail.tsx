import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/inbox/shared/copy.ts'
import { changeInboxRow, useInboxRowActions } from '#client/inbox/shared/useInboxRowActions.ts'
import { useOpenInboxRow } from '#client/inbox/shared/useOpenInboxRow.ts'
import { RiridaClose } from '#client/ui/icons/RiridaClose.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import type { InboxRow } from '#common/inbox/inboxRows.ts'
import { presentInboxItem } from '#common/inbox/presentInboxItem.ts'

export interface InboxDetailProps {
  /** What the person has opened. It follows what happens to its notifications. */
  row: InboxRow
  /** It is the whole page, and stands beside no list. */
  standalone?: boolean
  onBack: () => void
}

/** What a row of the inbox tells of, with enough to act on it there. */
export default function InboxDetail({ row, standalone, onBack }: InboxDetailProps) {
  const t = useText()
  const { language } = useLanguage()
  const open = useOpenInboxRow()
  const actions = useInboxRowActions(row, (action, until) => void changeInboxRow(row, action, until))
  const { item } = row
  const { title, preview } = presentInboxItem(item, language)
  return (
    <>
      <header className="inbox-ui-detail-toolbar flex items-center gap-sm p-md">
        {item.url && (
          <Button variant="secondary" className="me-auto" onClick={() => open(row)}>
            {t('Open')}
          </Button>
        )}
        {actions.map(({ label, icon: Icon, does }) => (
          <RiridaIconButton key={label} label={label} onClick={does}>
            <Icon size={16} />
          </RiridaIconButton>
        ))}
        {!standalone && (
          <RiridaIconButton label={t('Close')} onClick={onBack}>
            <RiridaClose size={16} />
          </RiridaIconButton>
        )}
      </header>
      <div className="inbox-ui-detail-scroll flex flex-col gap-sm overflow-auto p-lg">
        <h2 dir="auto" className="type-h3">
          {title}
        </h2>
        <p dir="auto">{preview}</p>
      </div>
    </>
  )
}
