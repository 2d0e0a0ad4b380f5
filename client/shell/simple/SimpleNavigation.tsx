import '#client/shell/simple/simple.css'
import { pageAccessGuard } from '#client/core/access/pageAccess.ts'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { dispatchAppEvent } from '#client/core/data/changes.ts'
import { hasPage } from '#client/core/navigation/pageRegistry.ts'
import { HeardCount } from '#client/shell/frame/HeardCount.tsx'
import { useText } from '#client/shell/simple/copy.ts'
import { SimpleAppTabs } from '#client/shell/simple/SimpleAppTabs.tsx'
import { SimpleColumn } from '#client/shell/simple/SimpleColumn.tsx'
import { useAppTabs } from '#client/shell/simple/useAppTabs.ts'
import { AppTabLink } from '#client/ui/frame/AppTabLink.tsx'
import { ShellCountBadge } from '#client/ui/frame/ShellCountBadge.tsx'
import { useShellCounts } from '#client/ui/frame/shellCounts.ts'
import { RiridaApps } from '#client/ui/icons/RiridaApps.ts'
import { RiridaChat } from '#client/ui/icons/RiridaChat.ts'
import { RiridaInbox } from '#client/ui/icons/RiridaInbox.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'

const doors = [
  { page: 'SimpleDashboard', label: 'Dashboard', icon: RiridaApps, activePages: ['SimpleDashboard'] },
  { page: 'Inbox', label: 'Inbox', icon: RiridaInbox, activePages: ['Inbox', 'InboxItem'], badge: 'inbox' },
  { page: 'Chat', label: 'Chat', icon: RiridaChat, activePages: ['Chat', 'Replies'], badge: 'chat' },
] as const

export interface SimpleNavigationProps {
  currentPageName: string
  /** Below are tabs for the first three, as on a phone. */
  mobile: boolean
}

/** What stands in place of rail and sidebar in the simple view: three doors, and the apps that are open. */
export default function SimpleNavigation({ currentPageName, mobile }: SimpleNavigationProps) {
  const t = useText()
  const access = useWorkspaceAccess()
  const counts = useShellCounts()
  const { tabs, isWaiting, close } = useAppTabs(currentPageName)
  if (mobile && !tabs.length) return isWaiting && <div className="app-tabs" />
  const bar = (
    <nav aria-label={t('Simple view')} className="app-tabs">
      {!mobile &&
        doors.map(({ page, label, icon: Icon, activePages, ...door }) => {
          const { allowed, mode } = pageAccessGuard(page, access)
          if (!hasPage(page) || (!allowed && mode === 'role')) return null
          const count = 'badge' in door ? counts[door.badge] : 0
          return (
            <AppTabLink
              key={page}
              page={page}
              className="app-tab"
              data-simple-home={page === 'SimpleDashboard' || undefined}
              aria-current={(activePages as readonly string[]).includes(currentPageName) ? 'page' : undefined}
            >
              <Icon size={18} />
              <span>{t(label)}</span>
              <ShellCountBadge value={count} ariaHidden />
              <HeardCount value={count} />
            </AppTabLink>
          )
        })}
      {!mobile && tabs.length > 0 && <i className="app-tabs-line" />}
      <SimpleAppTabs tabs={tabs} close={close} />
      {!mobile && (
        <RiridaIconButton label={t('Open another app')} onClick={() => dispatchAppEvent('ririda:open-launcher', null)}>
          <RiridaPlus size={16} />
        </RiridaIconButton>
      )}
    </nav>
  )
  if (mobile) return bar
  return (
    <>
      {bar}
      <SimpleColumn isChat={doors[2].activePages.some(page => page === currentPageName)} />
    </>
  )
}
