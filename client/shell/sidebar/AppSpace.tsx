/*
 * Shows the neighbouring pages of the app in which the person is, as a section of the sidebar. The
 * address gives the page, the page gives its app, and the app gives the list of sections. Pages
 * that are not registered drop out, and the section disappears when fewer than two remain. What
 * the person may not open stays visible, but as a locked row without a link.
 */
import { Link, useLocation } from 'react-router'
import { pageAccessGuard } from '#client/core/access/pageAccess.ts'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { findPageName, hasPage } from '#client/core/navigation/pageRegistry.ts'
import { useText } from '#client/shell/sidebar/copy.ts'
import type { RiridaIcon } from '#client/ui/icons/drawing/createIconComponent.tsx'
import { iconByName } from '#client/ui/icons/NamedIcon.tsx'
import { RiridaLock } from '#client/ui/icons/RiridaLock.ts'
import { SidebarRow, SidebarRowLabel } from '#client/ui/sidebar/SidebarRow.tsx'
import { SidebarSection } from '#client/ui/sidebar/SidebarSection.tsx'
import { appIdForPage } from '#common/access/apps.ts'

interface Section {
  page: string
  /**
   * The type of the first argument of `t`, so a label without an entry in the copy does not
   * compile.
   */
  label: Parameters<ReturnType<typeof useText>>[0]
  icon: RiridaIcon
}

/** The main pages of apps that have several. */
const sections: Record<string, readonly Section[]> = {
  members: [
    { page: 'Members', label: 'People', icon: iconByName('RiridaPlainPeople') },
    { page: 'Roles', label: 'Roles and permissions', icon: iconByName('RiridaRoles') },
  ],
}

/** Those to which the sidebar leads by itself, which stands only in the advanced view. */
const others: typeof sections = {
  meet: [
    { page: 'Meet', label: 'Meetings', icon: iconByName('RiridaPlainMeet') },
    { page: 'Rooms', label: 'Rooms', icon: iconByName('RiridaDoor') },
  ],
}

/** The other pages of the app in which the person is. */
export function AppSpace({ isSimple }: { isSimple?: boolean }) {
  const t = useText()
  const access = useWorkspaceAccess()
  const page = findPageName(useLocation().pathname)
  // Spreading `false` or `undefined` adds nothing, so `meet` is known only in the simple view. In
  // the advanced one its pages find no list here, and nothing is drawn.
  const known = { ...sections, ...(isSimple && others) }
  const shown = (known[appIdForPage(page)] ?? []).filter(section => hasPage(section.page))
  // A single page would lead only to where the person already is. The check stands below the
  // hooks, which have to run in the same order on every render.
  if (shown.length < 2) return null
  return (
    <SidebarSection name="app-space" label={t('App space')}>
      {shown.map(({ page: name, label, icon: Icon }) => {
        // A lock shows only once access is known and refuses the page. While it loads, or after
        // loading failed, the rows remain links, so that they do not flash as locked.
        const isOpen = access.loading || access.error || pageAccessGuard(name, access).allowed
        return (
          <SidebarRow key={name}>
            {isOpen ? (
              <Link to={createPageUrl(name)} aria-current={page === name ? 'page' : undefined}>
                <Icon size={16} />
                <SidebarRowLabel>{t(label)}</SidebarRowLabel>
              </Link>
            ) : (
              <span className="text-muted" title={t('Locked')}>
                <RiridaLock size={16} />
                <SidebarRowLabel>{t(label)}</SidebarRowLabel>
              </span>
            )}
          </SidebarRow>
        )
      })}
    </SidebarSection>
  )
}
