import { type ReactNode, useEffect } from 'react'
import { Link } from 'react-router'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { FocusModeDialog } from '#client/focus/shared/FocusModeDialog.tsx'
import { NotificationRow } from '#client/inbox/NotificationRow.tsx'
import { useText } from '#client/inbox/shared/copy.ts'
import { InboxSubjectsOfAll } from '#client/inbox/shared/InboxSubjects.tsx'
import { useUnreadItems } from '#client/inbox/useInboxItems.ts'
import { readAllItems } from '#client/inbox/useOpenInboxRow.ts'
import { Slot } from '#client/ui/frame/Slot.tsx'
import { RiridaSettings } from '#client/ui/icons/RiridaSettings.ts'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { Popover, PopoverContent, PopoverTrigger } from '#client/ui/kit/Popover.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import { groupInboxRows } from '#common/inbox/inboxRows.ts'

export interface NotificationPanelProps {
  isOpen: boolean
  setIsOpen: (isOpen: boolean) => void
  /** The bell. */
  children: ReactNode
}

/** What is new, without leaving the page. */
export default function NotificationPanel({ isOpen, setIsOpen, children }: NotificationPanelProps) {
  const t = useText()
  const { isPlatformAdmin } = useWorkspaceAccess() // they have no inbox
  const { records, hasMore, error, loadMore, reload } = useUnreadItems()
  const rows = groupInboxRows(records)
  // Whoever has read the newest finds the others.
  const isReading = hasMore && !rows.length
  useEffect(() => {
    if (isReading && !error) loadMore()
  }, [isReading, error, loadMore])
  const close = () => setIsOpen(false)
  return (
    <Popover open={isOpen} onOpenChange={setIsOpen}>
      <PopoverTrigger>{children}</PopoverTrigger>
      <PopoverContent align="end" aria-label={t('Notifications')} className="w-[360px]">
        <header className="flex items-center gap-xs px-sm py-xs">
          <h2 className="me-auto type-h3">{t('Notifications')}</h2>
          {rows.length > 0 && (
            <Button variant="ghost" size="sm" onClick={() => readAllItems(rows)}>
              {t('Mark all as read')}
            </Button>
          )}
          <Link
            to={createPageUrl('Settings', { section: 'notifications' })}
            aria-label={t('Notification settings')}
            data-tooltip={t('Notification settings')}
            className="rd-icon-button"
            onClick={close}
          >
            <RiridaSettings size={16} />
          </Link>
        </header>
        <Slot name="Notifications" with={{ close }} />
        {rows.length ? (
          <InboxSubjectsOfAll items={rows.map(({ item }) => item)}>
            <ul className="overflow-x-hidden overflow-y-auto">
              {rows.map(row => (
                <NotificationRow key={row.key} row={row} onOpen={close} />
              ))}
            </ul>
          </InboxSubjectsOfAll>
        ) : isReading || error ? (
          <UnreadRecords error={error} reload={reload} />
        ) : (
          <AppEmptyState
            title={t('All clear.')}
            description={t('Nothing new for you. Whatever needs you shows up here.')}
          />
        )}
        <footer className="flex flex-wrap items-center justify-between gap-xs">
          {!isPlatformAdmin && (
            <Button variant="ghost" size="sm" asChild>
              <Link to={createPageUrl('Inbox')} onClick={close}>
                {t('All notifications')}
              </Link>
            </Button>
          )}
          <FocusModeDialog />
        </footer>
      </PopoverContent>
    </Popover>
  )
}
