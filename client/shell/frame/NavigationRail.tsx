/*
 * Draws the rail from LAUNCHER_APPS, in the order of that list. Each app passes two questions:
 * isOnRail decides whether it has a place at all, and isLocked whether that place is a link with a
 * count or an inert item with a lock. Both are asked of the same access value, so nothing is drawn
 * until there is one.
 */
import { memo } from 'react'
import { useOptionalWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { hasPage } from '#client/core/navigation/pageRegistry.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/shell/frame/copy.ts'
import { HeardCount } from '#client/shell/frame/HeardCount.tsx'
import { isLocked } from '#client/shell/isLocked.ts'
import { lockedAppExplanation } from '#client/shell/shared/lockedAppExplanation.ts'
import { AppTabLink } from '#client/ui/frame/AppTabLink.tsx'
import { LAUNCHER_APPS, type LauncherApp } from '#client/ui/frame/launcherApps.ts'
import { ShellCountBadge } from '#client/ui/frame/ShellCountBadge.tsx'
import { useShellCounts } from '#client/ui/frame/shellCounts.ts'
import { RiridaLock } from '#client/ui/icons/RiridaLock.ts'
import { pickLanguageText } from '#common/core/text/language.ts'

/** All others are in the launcher. */
const onRail = ['tasks', 'chat', 'meet', 'calendar', 'documents', 'email', 'crm', 'office', 'vault', 'members']

type Access = NonNullable<ReturnType<typeof useOptionalWorkspaceAccess>>

/** Whether the rail has a place for the app, locked or not. */
function isOnRail({ id, page, entitlement, adminOnly }: LauncherApp, access: Access) {
  // Tasks keep their place without a registered page; every other app needs one.
  if (id !== 'tasks' && !hasPage(page)) return false
  if (!access.isAppVisible(entitlement)) return false
  // The order of these returns matters. A platform admin gets the adminOnly apps and no others, so
  // the rules below are not reached for them.
  if (access.isPlatformAdmin) return adminOnly
  if (id === 'platformAdmin') return access.isRiridaStaff
  // The list names members too, but this return comes first, so the right to manage members
  // decides alone.
  if (id === 'members') return access.canManageMembers
  return onRail.includes(id)
}

/** The apps, along the edge of the window. */
export const NavigationRail = memo(function NavigationRail({ currentPageName }: { currentPageName: string }) {
  const t = useText()
  const { language } = useLanguage()
  const counts = useShellCounts()
  const access = useOptionalWorkspaceAccess()
  // Stands after the hooks, because React needs the same hooks to run on every render.
  if (!access) return null
  return (
    <nav aria-label={t('Apps')} className="rd-os-rail">
      {LAUNCHER_APPS.filter(app => isOnRail(app, access)).map(app => {
        const Icon = app.icon
        const label = pickLanguageText(language, app.en, app.fa, app.tr)
        const count = app.badge ? counts[app.badge] : 0
        const isOpen = !isLocked(app, access)
        const content = (
          <>
            <span className="rail-item-icon">
              <Icon size={22} />
              {isOpen ? (
                <ShellCountBadge value={count} placement="floating" ariaHidden />
              ) : (
                <RiridaLock size={12} className="rail-item-lock" />
              )}
            </span>
            <span className="rail-item-label">{label}</span>
          </>
        )
        // A locked app stays visible but is no link: it carries the explanation as a tooltip, and
        // its count is neither drawn nor read out.
        if (!isOpen)
          return (
            <span key={app.id} className="rail-item" aria-disabled data-tooltip={lockedAppExplanation(language)}>
              {content}
            </span>
          )
        return (
          <AppTabLink
            key={app.id}
            app={app.entitlement}
            page={app.page}
            className="rail-item"
            aria-current={app.activePages.includes(currentPageName) ? 'page' : undefined}
          >
            {content}
            <HeardCount value={count} />
          </AppTabLink>
        )
      })}
    </nav>
  )
})
