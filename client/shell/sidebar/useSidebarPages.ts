/*
 * Works out which pages the sidebar shows and which can be brought back, from the stored choice,
 * the registered pages and the person's access. Access filters only what is displayed: add and
 * remove work on the unfiltered choice, so a page hidden for lack of a role keeps its place for
 * when the role returns. The table of entries gives each page its label, icon and, for some, the
 * count beside it.
 */
import { pageAccessGuard } from '#client/core/access/pageAccess.ts'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { useFavorites } from '#client/core/device/useFavorites.ts'
import { readIds, usePreference } from '#client/core/device/usePreference.ts'
import { hasPage } from '#client/core/navigation/pageRegistry.ts'
import type { useText } from '#client/shell/sidebar/copy.ts'
import { normalizeSidebarNavEntries, SIDEBAR_PAGES } from '#client/shell/sidebar/sidebarNavEntries.ts'
import type { ShellCounts } from '#client/ui/frame/shellCounts.ts'
import type { RiridaIcon } from '#client/ui/icons/drawing/createIconComponent.tsx'
import { iconByName } from '#client/ui/icons/NamedIcon.tsx'
import { RiridaBookmark } from '#client/ui/icons/RiridaBookmark.ts'
import { RiridaDashboard } from '#client/ui/icons/RiridaDashboard.ts'
import { RiridaDoor } from '#client/ui/icons/RiridaDoor.ts'
import { RiridaHome } from '#client/ui/icons/RiridaHome.ts'
import { RiridaPlainInbox } from '#client/ui/icons/RiridaPlainInbox.ts'
import { RiridaPlainMeet } from '#client/ui/icons/RiridaPlainMeet.ts'
import { RiridaReply } from '#client/ui/icons/RiridaReply.ts'

interface Entry {
  /**
   * Typed by what the translator accepts, so a label has to be one of its known texts.
   */
  label: Parameters<ReturnType<typeof useText>>[0]
  icon: RiridaIcon
  /** What its number counts, and how that is called. */
  counts?: keyof ShellCounts
  /**
   * The first text is for exactly one and has its number written in, the second takes the number
   * at {0}.
   */
  counted?: readonly [one: Parameters<ReturnType<typeof useText>>[0], more: Parameters<ReturnType<typeof useText>>[0]]
}

/** What everybody sees has its icon at hand, and the others load theirs. */
export const pageEntries: Record<string, Entry> = {
  Home: { label: 'Home', icon: RiridaHome },
  Inbox: {
    label: 'Inbox',
    icon: RiridaPlainInbox,
    counts: 'inbox',
    counted: ['1 inbox notification', '{0} inbox notifications'],
  },
  Replies: {
    label: 'Replies',
    icon: RiridaReply,
    counts: 'replies',
    counted: ['1 unread reply thread', '{0} unread reply threads'],
  },
  Meet: {
    label: 'Meetings',
    icon: RiridaPlainMeet,
    counts: 'meetings',
    counted: ['1 meeting notification', '{0} meeting notifications'],
  },
  Rooms: { label: 'Rooms', icon: RiridaDoor },
  ViewPage: { label: 'Views', icon: RiridaBookmark },
  Dashboards: { label: 'Dashboards', icon: RiridaDashboard },
  Reports: { label: 'Reports', icon: iconByName('RiridaChart') },
  Automations: { label: 'Automations', icon: iconByName('RiridaAutomations') },
  Templates: { label: 'Templates', icon: iconByName('RiridaTemplates') },
  Timesheet: { label: 'Timesheet', icon: iconByName('RiridaTimesheets') },
  Interactions: { label: 'Interactions', icon: iconByName('RiridaHandshake') },
}

/**
 * Null means that nothing was chosen, and normalizeSidebarNavEntries then falls back to the usual
 * pages. A list counts as a choice, even a short one.
 */
const readChosen = (stored: unknown) => (stored ? readIds(stored) : null)

/** Which pages somebody has in the sidebar, in what order, and how they change that. What they have starred comes first. */
export function useSidebarPages() {
  const { isFavorite } = useFavorites('pages')
  const [chosen, changeChosen] = usePreference('ririda:sidebar-pages', readChosen)
  const access = useWorkspaceAccess()
  // What the person may not open would only count what they can not see.
  const isThere = (name: string) => hasPage(name) && pageAccessGuard(name, access).mode !== 'role'
  // Starred pages are moved to the front below, and both groups keep their order: Home, Inbox,
  // Replies with Replies starred becomes Replies, Home, Inbox.
  const shown = normalizeSidebarNavEntries(chosen).filter(isThere)
  return {
    shown: [...shown.filter(isFavorite), ...shown.filter(name => !isFavorite(name))],
    removed: SIDEBAR_PAGES.filter(name => isThere(name) && !shown.includes(name)),
    isFavorite,
    // Adding a page twice does no harm, because duplicates are dropped when the choice is
    // normalized again on reading.
    add: (name: string) => changeChosen(now => [...normalizeSidebarNavEntries(now), name]),
    // The first change writes the usual pages out as a choice: removing Meet from null stores
    // Home, Inbox, Replies, Rooms, ViewPage and Dashboards. Removing Home or Inbox has no lasting
    // effect, since normalizing puts both back.
    remove: (name: string) => changeChosen(now => normalizeSidebarNavEntries(now).filter(each => each !== name)),
  }
}
