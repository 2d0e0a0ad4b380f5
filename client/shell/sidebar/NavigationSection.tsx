import { Link, useLocation } from 'react-router'
import { readFlags, usePreference } from '#client/core/device/usePreference.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { hasPage } from '#client/core/navigation/pageRegistry.ts'
import { ShellCountBadge } from '#client/shell/shared/ShellCountBadge.tsx'
import { type ShellCounts, useShellCounts } from '#client/shell/shared/shellCounts.ts'
import { normalizeSidebarNavEntries } from '#client/shell/shared/sidebarNavEntries.ts'
import { SidebarRow, SidebarRowArrow, SidebarRowLabel } from '#client/shell/shared/SidebarRow.tsx'
import { useText } from '#client/shell/sidebar/copy.ts'
import type { RiridaIcon } from '#client/ui/icons/drawing/createIconComponent.tsx'
import { iconByName } from '#client/ui/icons/NamedIcon.tsx'
import { RiridaHome } from '#client/ui/icons/RiridaHome.ts'
import { RiridaPlainInbox } from '#client/ui/icons/RiridaPlainInbox.ts'
import { RiridaPlainMeet } from '#client/ui/icons/RiridaPlainMeet.ts'
import { RiridaPlainTasks } from '#client/ui/icons/RiridaPlainTasks.ts'
import { RiridaReply } from '#client/ui/icons/RiridaReply.ts'

interface Entry {
  label: Parameters<ReturnType<typeof useText>>[0]
  icon: RiridaIcon
  /** What its number counts. */
  counts?: keyof ShellCounts
}

/** What everybody sees has its icon at hand, and the others load theirs. */
const entries: Record<string, Entry> = {
  Home: { label: 'Home', icon: RiridaHome },
  Inbox: { label: 'Inbox', icon: RiridaPlainInbox, counts: 'inbox' },
  Replies: { label: 'Replies', icon: RiridaReply },
  Meet: { label: 'Meetings', icon: RiridaPlainMeet, counts: 'meetings' },
  Dashboards: { label: 'Dashboards', icon: iconByName('RiridaDashboard') },
  Reports: { label: 'Reports', icon: iconByName('RiridaChart') },
  Automations: { label: 'Automations', icon: iconByName('RiridaAutomations') },
  Templates: { label: 'Templates', icon: iconByName('RiridaTemplates') },
  Timesheet: { label: 'Timesheet', icon: iconByName('RiridaTimesheets') },
  Interactions: { label: 'Interactions', icon: iconByName('RiridaHandshake') },
}

/** Pages that belong to the one that is named, so that the person is there on these too. */
const inside: Record<string, string[]> = { Home: [''], Inbox: ['InboxItem'] }

/** The pages of the workspace, as far as there are any. */
export function NavigationSection() {
  const t = useText()
  const counts = useShellCounts()
  const page = useLocation().pathname.slice(1)
  const shown = normalizeSidebarNavEntries().filter(name => name === 'Home' || hasPage(name))
  return (
    <nav aria-label={t('Pages')}>
      {shown.map(name => {
        const { label, icon: Icon, counts: counted } = entries[name]!
        const count = counted ? counts[counted] : 0
        const isCurrent = page === name || !!inside[name]?.includes(page)
        return (
          <SidebarRow key={name} isUnread={count > 0}>
            <Link to={name === 'Home' ? '/' : createPageUrl(name)} aria-current={isCurrent ? 'page' : undefined}>
              <Icon size={16} />
              <SidebarRowLabel>{t(label)}</SidebarRowLabel>
              <ShellCountBadge value={count} />
            </Link>
          </SidebarRow>
        )
      })}
      {hasPage('MyTasks') && <MyTasksEntry />}
    </nav>
  )
}

const views = [
  { tab: 'assigned', label: 'Assigned to me' },
  { tab: 'today-overdue', label: 'Today & Overdue' },
  { tab: 'personal', label: 'Personal List' },
] as const

/** Opens onto the three views of the person's own tasks. */
function MyTasksEntry() {
  const t = useText()
  const { pathname, search } = useLocation()
  const [closed, changeClosed] = usePreference('ririda:closed-sidebar-sections', readFlags)
  const isOpen = !closed.myTasks
  const tab = pathname === '/MyTasks' ? new URLSearchParams(search).get('tab') : null
  return (
    <>
      <SidebarRow>
        <button type="button" aria-expanded={isOpen} onClick={() => changeClosed(now => ({ ...now, myTasks: isOpen }))}>
          <RiridaPlainTasks size={16} />
          <SidebarRowLabel>{t('My Tasks')}</SidebarRowLabel>
          <SidebarRowArrow isOpen={isOpen} />
        </button>
      </SidebarRow>
      {isOpen &&
        views.map(view => (
          <SidebarRow key={view.tab} level={1}>
            <Link to={createPageUrl('MyTasks', { tab: view.tab })} aria-current={tab === view.tab ? 'page' : undefined}>
              <SidebarRowLabel>{t(view.label)}</SidebarRowLabel>
            </Link>
          </SidebarRow>
        ))}
    </>
  )
}
