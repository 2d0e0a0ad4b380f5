import type { CurrentAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { hasPage } from '#client/core/navigation/pageRegistry.ts'
import { isLocked } from '#client/shell/isLocked.ts'
import type { LauncherApp } from '#client/ui/frame/launcherApps.ts'
import { mentions } from '#common/core/words.ts'

/**
 * The apps that somebody sees, as far as their names and descriptions in any language have the words of `query`. Those that
 * they may open come first. `mayUseApps` is false for operators whose role keeps them out of workspaces.
 */
export function listApps(apps: readonly LauncherApp[], access: CurrentAccess, mayUseApps: boolean, query = '') {
  const isListed = ({ id, entitlement, adminOnly = false }: LauncherApp) => {
    if (id === 'support' && !mayUseApps) return false
    if (!access.isAppVisible(entitlement)) return false
    if (adminOnly) return access.isPlatformAdmin || access.isRiridaStaff
    return !access.loading && (!access.isPlatformAdmin || id === 'support')
  }
  const fits = (app: LauncherApp) =>
    mentions([app.en, app.fa, app.tr, app.descriptionTr, app.descriptionEn, app.descriptionFa], query)
  return apps
    .filter(app => hasPage(app.page) && isListed(app) && fits(app))
    .toSorted((one, other) => Number(isLocked(one, access)) - Number(isLocked(other, access)))
}
