import { useState } from 'react'
import { Link } from 'react-router'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useText } from '#client/inbox/shared/copy.ts'
import { InboxRow } from '#client/inbox/shared/InboxRow.tsx'
import { useUnreadItems } from '#client/inbox/shared/useInboxItems.ts'
import { markAllInboxItemsRead } from '#client/inbox/shared/useOpenInboxNotification.ts'
import { ShellCountBadge } from '#client/shell/shared/ShellCountBadge.tsx'
import { RiridaNotifications } from '#client/ui/icons/RiridaNotifications.ts'
import { RiridaSettings } from '#client/ui/icons/RiridaSettings.ts'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { Popover, PopoverContent, PopoverTrigger } from '#client/ui/kit/Popover.tsx'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'

/** The bell: what is new, without leaving the page. */
export default function NotificationBell() {
  const t = useText()
  const items = useUnreadItems()
  const [isOpen, setIsOpen] = useState(false)
  const close = () => setIsOpen(false)
  const label = items.length ? t('Notifications, {0} unread', items.length) : t('Notifications')
  return (
    <Popover open={isOpen} onOpenChange={setIsOpen}>
      <PopoverTrigger>
        <RiridaIconButton label={label} className="relative">
          <RiridaNotifications size={18} />
          <ShellCountBadge value={items.length} placement="floating" ariaHidden />
        </RiridaIconButton>
      </PopoverTrigger>
      <PopoverContent align="end" aria-label={t('Notifications')} className="w-[360px]">
        <header className="flex items-center gap-xs px-sm py-xs">
          <h2 className="me-auto type-h3">{t('Notifications')}</h2>
          {items.length > 0 && (
            <Button variant="ghost" size="sm" onClick={() => markAllInboxItemsRead(items.map(({ id }) => id))}>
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
        {items.length ? (
          <ul>
            {items.map(item => (
              <InboxRow key={item.id} item={item} onOpen={close} />
            ))}
          </ul>
        ) : (
          <AppEmptyState
            title={t('All clear.')}
            description={t('Nothing new for you. Whatever needs you shows up here.')}
          />
        )}
        <Button variant="ghost" size="sm" asChild>
          <Link to={createPageUrl('Inbox')} onClick={close}>
            {t('All notifications')}
          </Link>
        </Button>
      </PopoverContent>
    </Popover>
  )
}
