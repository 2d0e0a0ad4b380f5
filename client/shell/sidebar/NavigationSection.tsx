/*
 * Draws the sidebar's list of pages, and below it the entry for the person's own tasks if there
 * are any. Which pages appear, and in what order, comes from `useSidebarPages`, while
 * `pageEntries` gives each its label, icon and kind of count. The shell's counts then mark rows as
 * unread and fill their badges. `MyTasksEntry` works apart from this: it folds, and takes its
 * numbers from the work overview.
 */
import { Link, useLocation } from 'react-router'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import { useText } from '#client/shell/sidebar/copy.ts'
import { pageEntries, useSidebarPages } from '#client/shell/sidebar/useSidebarPages.ts'
import { FavoriteButton } from '#client/ui/frame/FavoriteButton.tsx'
import { ShellCountBadge } from '#client/ui/frame/ShellCountBadge.tsx'
import { useShellCounts } from '#client/ui/frame/shellCounts.ts'
import { useHasTasks } from '#client/ui/frame/useHasTasks.ts'
import { useWorkOverview } from '#client/ui/frame/useWorkOverview.ts'
import { RiridaEyeOff } from '#client/ui/icons/RiridaEyeOff.ts'
import { RiridaPlainTasks } from '#client/ui/icons/RiridaPlainTasks.ts'
import { RiridaStar } from '#client/ui/icons/RiridaStar.ts'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { SidebarRow, SidebarRowArrow, SidebarRowCount, SidebarRowLabel } from '#client/ui/sidebar/SidebarRow.tsx'
import { usePlaceMenu } from '#client/ui/sidebar/usePlaceMenu.tsx'
import { useSidebarFold } from '#client/ui/sidebar/useSidebarFold.ts'

const OtherPages = lazyPage(() => import('#client/shell/sidebar/OtherPages.tsx'), 'OtherPages')

/** Pages that belong to the one that is named, so that the person is there on these too. */
const inside: Record<string, string[]> = { Home: [''], Inbox: ['InboxItem'] }

/** The pages of the workspace, as far as there are any. */
export function NavigationSection() {
  const t = useText()
  const counts = useShellCounts()
  // Without its leading slash the path can be compared with page names: `/Inbox` becomes `Inbox`,
  // and the root becomes an empty string, which `inside` assigns to `Home`.
  const page = useLocation().pathname.slice(1)
  const { shown, isFavorite, remove } = useSidebarPages()
  const hasTasks = useHasTasks()
  // The button for this menu goes among the tools of the first row, whichever page stands there.
  const { menuButton } = usePlaceMenu({ name: t('Other items'), label: t('Other items'), menu: <OtherPages /> })
  return (
    <nav aria-label={t('Pages')}>
      {shown.map((name, at) => {
        const { label, icon: Icon, counts: kind, counted } = pageEntries[name]!
        // A page without a kind of count gets 0, and so is never marked as unread.
        const count = kind ? counts[kind] : 0
        // `counted` holds the singular first and the plural second. A count of 1 takes the first,
        // and 4 takes the second with 4 filled in. Pages without these words leave the badge
        // without a label.
        const news = counted && (count === 1 ? t(counted[0]) : t(counted[1], count))
        // Either the page itself or one that belongs to it: at `InboxItem` the row of `Inbox` is
        // marked as current.
        const isCurrent = page === name || !!inside[name]?.includes(page)
        return (
          <SidebarRow
            key={name}
            isUnread={count > 0}
            tools={
              <>
                <FavoriteButton kind="pages" id={name} />
                {at === 0 && menuButton}
                {name !== 'Home' && name !== 'Inbox' && (
                  <RiridaIconButton label={t('Remove from the sidebar')} onClick={() => remove(name)}>
                    <RiridaEyeOff size={14} />
                  </RiridaIconButton>
                )}
              </>
            }
          >
            <Link to={name === 'Home' ? '/' : createPageUrl(name)} aria-current={isCurrent ? 'page' : undefined}>
              <Icon size={16} />
              <SidebarRowLabel>{t(label)}</SidebarRowLabel>
              {isFavorite(name) && <RiridaStar size={13} className="sidebar-row-count fill-current" />}
              <ShellCountBadge value={count} ariaLabel={news} title={news} />
            </Link>
          </SidebarRow>
        )
      })}
      {hasTasks && <MyTasksEntry />}
    </nav>
  )
}

/**
 * Each `tab` is used three times: in the address, to mark the current row, and as the key under
 * which its count is found. They have to agree with the keys of `counts` in `MyTasksEntry`.
 */
const views = [
  { tab: 'assigned', label: 'Assigned to me' },
  { tab: 'today-overdue', label: 'Today & Overdue' },
  { tab: 'personal', label: 'Personal List' },
] as const

/** Opens onto the three views of the person's own tasks. */
function MyTasksEntry() {
  const t = useText()
  const { pathname, search } = useLocation()
  const { isOpen, toggle } = useSidebarFold('myTasks')
  const { isFavorite } = useSidebarPages()
  const { overview } = useWorkOverview()
  // Until the overview is there no view has a number, and `personal` has none even then. The
  // second view adds two figures: 3 due today and 2 overdue show as 5.
  const counts: { [tab: string]: number | undefined } = overview
    ? { assigned: overview.assigned, 'today-overdue': overview.stats.today + overview.stats.overdue }
    : {}
  const address = new URLSearchParams(search)
  // The view to mark as current, or `false` when none is. `/MyTasks` alone counts as
  // `today-overdue`, and `?tab=personal` as `personal`. With an `interaction` in the address no
  // view is marked, though the button above still is.
  const tab = pathname === '/MyTasks' && !address.has('interaction') && (address.get('tab') ?? 'today-overdue')
  return (
    <>
      <SidebarRow tools={<FavoriteButton kind="pages" id="MyTasks" />}>
        <button
          type="button"
          aria-expanded={isOpen}
          aria-current={pathname === '/MyTasks' || undefined}
          onClick={toggle}
        >
          <RiridaPlainTasks size={16} />
          <SidebarRowLabel>{t('My Tasks')}</SidebarRowLabel>
          {isFavorite('MyTasks') && <RiridaStar size={13} className="sidebar-row-count fill-current" />}
          <SidebarRowArrow isOpen={isOpen} />
        </button>
      </SidebarRow>
      {isOpen &&
        views.map(view => (
          <SidebarRow key={view.tab} level={1}>
            <Link to={createPageUrl('MyTasks', { tab: view.tab })} aria-current={tab === view.tab ? 'page' : undefined}>
              <SidebarRowLabel>{t(view.label)}</SidebarRowLabel>
              <SidebarRowCount count={counts[view.tab] || undefined} />
            </Link>
          </SidebarRow>
        ))}
    </>
  )
}
