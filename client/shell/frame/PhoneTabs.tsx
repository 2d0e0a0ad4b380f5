/*
 * Draws the tab bar of a phone from one of three fixed lists, chosen by the person's access and by
 * isSimple. The list is then filtered by the pages that can be opened, and the current address
 * decides which tab is marked. A tap on a tab normally navigates, replacing the history entry; a
 * tap on the tab whose exact address is already open scrolls to the top instead and announces it
 * with an app event.
 */
import { useLocation } from 'react-router'
import { pageAccessGuard } from '#client/core/access/pageAccess.ts'
import { useOptionalWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { dispatchAppEvent } from '#client/core/data/changes.ts'
import { hasPage } from '#client/core/navigation/pageRegistry.ts'
import { useText } from '#client/shell/frame/copy.ts'
import { HeardCount } from '#client/shell/frame/HeardCount.tsx'
import { AppTabLink, appTabAddress } from '#client/ui/frame/AppTabLink.tsx'
import { ShellCountBadge } from '#client/ui/frame/ShellCountBadge.tsx'
import { useShellCounts } from '#client/ui/frame/shellCounts.ts'
import { RiridaApps } from '#client/ui/icons/RiridaApps.ts'
import { RiridaBug } from '#client/ui/icons/RiridaBug.ts'
import { RiridaChat } from '#client/ui/icons/RiridaChat.ts'
import { RiridaInbox } from '#client/ui/icons/RiridaInbox.ts'
import { RiridaMore } from '#client/ui/icons/RiridaMore.ts'
import { RiridaSettings } from '#client/ui/icons/RiridaSettings.ts'
import { RiridaTasks } from '#client/ui/icons/RiridaTasks.ts'

/**
 * The lists below take entries from here by position: 1 is the inbox, 2 the chat and 3 the last
 * tab. Whoever adds or moves an entry must adjust those numbers too.
 */
const tabs = [
  {
    id: 'tasks',
    page: 'Home',
    label: 'Tasks',
    icon: RiridaTasks,
    activePages: ['Home', 'MyTasks', 'ListView', 'Spaces', 'SpaceDetail', 'TaskPermalink'],
  },
  {
    id: 'inbox',
    page: 'Inbox',
    label: 'Inbox',
    icon: RiridaInbox,
    activePages: ['Inbox', 'InboxItem'],
    badge: 'inbox',
  },
  { id: 'chat', page: 'Chat', label: 'Chat', icon: RiridaChat, activePages: ['Chat', 'Replies'], badge: 'chat' },
  { id: 'more', page: 'HomeMore?mode=customize', label: 'More', icon: RiridaApps, activePages: ['HomeMore'] },
] as const

/** In a narrow window, which keeps the simple view. */
const simpleTabs = [
  {
    id: 'dashboard',
    page: 'SimpleDashboard',
    label: 'Dashboard',
    icon: RiridaApps,
    activePages: ['SimpleDashboard'],
  },
  tabs[1],
  tabs[2],
  { ...tabs[3], icon: RiridaMore },
] as const

/** Whoever runs the platform is in no workspace, and opens no more than this. */
const operatorTabs = [
  {
    id: 'platformAdmin',
    page: 'PlatformAdmin',
    label: 'Operations',
    icon: RiridaSettings,
    activePages: ['PlatformAdmin'],
  },
  {
    id: 'bugReports',
    page: 'PlatformAdmin?management=bugs',
    label: 'Issues',
    icon: RiridaBug,
    activePages: ['BugReports'],
  },
  tabs[3], // where they sign out
] as const

/**
 * Elements marked with data-preserve-navigation-scroll keep their position, but only the quiet
 * scrollers are asked for the mark.
 */
const scrollers = '.ririda-app-content, .inbox-scroll, .ririda-quiet-scroll:not([data-preserve-navigation-scroll])'

/**
 * Scrolls every matching element, at once for people who prefer reduced motion. The event carries
 * the page without its query, so 'HomeMore?mode=customize' is announced as 'HomeMore'.
 */
function returnToTop(tab: string, page: string) {
  const behavior = matchMedia('(prefers-reduced-motion: reduce)').matches ? 'instant' : 'smooth'
  for (const element of document.querySelectorAll(scrollers)) element.scrollTo({ top: 0, left: 0, behavior })
  dispatchAppEvent('ririda:mobile-tab-reselected', { tab, page: page.replace(/\?.*/, '') })
}

export interface PhoneTabsProps {
  currentPageName: string
  /**
   * Has no effect for a platform admin, whose own list goes first.
   */
  isSimple: boolean
}

/** The main pages of a phone, along its lower edge. The one that is open goes back to its top. */
export default function PhoneTabs({ currentPageName, isSimple }: PhoneTabsProps) {
  const t = useText()
  const counts = useShellCounts()
  const { pathname, search } = useLocation()
  const access = useOptionalWorkspaceAccess()
  const ownTabs = access?.isPlatformAdmin ? operatorTabs : isSimple ? simpleTabs : tabs
  // Only a refusal by role takes the tasks tab away. While access is loading or could not be read,
  // the mode is another one and the tab stays, so the bar does not jump.
  const hasTasks = pageAccessGuard('Home', access).mode !== 'role'
  // Crash reports are a section of the console, and a tab of their own.
  const isAtIssues = new URLSearchParams(search).get('management') === 'bugs'
  // With management=bugs in the address the name 'PlatformAdmin' gives way to 'BugReports'. For an
  // operator that marks Issues alone, though both tabs lead to the same page.
  const currentPage = isAtIssues ? 'BugReports' : currentPageName
  // True for a page that no tab of the chosen list claims. The last tab is then marked in their
  // place, so the bar still shows a current tab. It looks at the list before filtering: a page
  // whose own tab is hidden does not count as elsewhere.
  const isElsewhere = !ownTabs.some(tab => (tab.activePages as readonly string[]).includes(currentPage))
  return (
    <nav aria-label={t('Mobile page navigation')} className="rd-os-mobile-nav">
      {ownTabs
        .filter(({ id, page }) => (id === 'tasks' ? hasTasks : hasPage(page)))
        .map(tab => {
          const { id, page, icon: Icon } = tab
          // Not every entry has a badge, and the types allow reading it only after this check.
          const count = 'badge' in tab ? counts[tab.badge] : 0
          const isCurrent =
            (tab.activePages as readonly string[]).includes(currentPage) || (id === 'more' && isElsewhere)
          return (
            <AppTabLink
              key={id}
              page={page}
              replace
              data-mobile-tab={id}
              aria-current={isCurrent ? 'page' : undefined}
              onClick={event => {
                // Path and query must both match. With the same page open under another query the
                // link works as usual, which leads back to the tab's own address.
                if (appTabAddress('home', page) !== pathname + search) return
                // Without this the link would also navigate to the address that is already open.
                event.preventDefault()
                returnToTop(id, page)
              }}
            >
              <span className="rail-item-icon">
                <Icon size={22} />
                <ShellCountBadge value={count} tone="danger" placement="floating" ariaHidden />
              </span>
              <span>{t(tab.label)}</span>
              <HeardCount value={count} />
            </AppTabLink>
          )
        })}
    </nav>
  )
}
