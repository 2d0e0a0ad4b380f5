import type { CurrentAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { hasPage } from '#client/core/navigation/pageRegistry.ts'
import type { LauncherApp } from '#client/shell/shared/launcherApps.ts'
import { mentions } from '#common/core/words.ts'

export type AppAccess = Pick<
  CurrentAccess,
  'loading' | 'error' | 'isAppVisible' | 'canAccessApp' | 'isPlatformAdmin' | 'isRiridaStaff'
>

/** Whether the person sees the app and may not open it. */
export const isLocked = ({ entitlement }: LauncherApp, access: AppAccess) =>
  !access.loading && !access.error && !access.canAccessApp(entitlement)

/**
 * The apps that somebody sees, as far as their names and descriptions in any language have the words of `query`. Those that
 * they may open come first. `mayUseApps` is false for operators whose role keeps them out of workspaces.
 */
export function listApps(apps: readonly LauncherApp[], access: AppAccess, mayUseApps: boolean, query = '') {
  const isListed = ({ id, entitlement, adminOnly = false }: LauncherApp) => {
    if (id === 'support' && !mayUseApps) return false
    if (!access.isAppVisible(entitlement)) return false
    if (adminOnly) return access.isPlatformAdmin || access.isRiridaStaff
    return !access.loading && (!access.isPlatformAdmin || id === 'support')
  }
  const fits = (app: LauncherApp) =>
    mentions([app.en, app.fa, app.tr, app.descriptionTr, app.descriptionEn, app.descriptionFa], query)
  const isOpen = ({ entitlement }: LauncherApp) => Number(access.canAccessApp(entitlement))
  return apps
    .filter(app => hasPage(app.page) && isListed(app) && fits(app))
    .toSorted((one, other) => isOpen(other) - isOpen(one))
}
