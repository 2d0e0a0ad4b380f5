import { useState } from 'react'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { isLocked } from '#client/shell/isLocked.ts'
import { AppTile } from '#client/shell/launcher/AppTile.tsx'
import { useText } from '#client/shell/launcher/copy.ts'
import { listApps } from '#client/shell/launcher/listApps.ts'
import { APP_GROUPS, type LauncherApp } from '#client/ui/frame/launcherApps.ts'
import type { ShellCounts } from '#client/ui/frame/shellCounts.ts'
import { RiridaLock } from '#client/ui/icons/RiridaLock.ts'
import { RiridaSearchInput } from '#client/ui/kit/RiridaSearchInput.tsx'
import { usePhoneLayout } from '#client/ui/viewport/usePhoneLayout.ts'
import { hasWorkspaceAppAccess } from '#common/access/identities.ts'
import { pickLanguageText } from '#common/core/text/language.ts'

interface AppDirectoryProps {
  apps: readonly LauncherApp[]
  counts: ShellCounts
  /** It is a part of a page, and not the launcher over it. */
  isInline?: boolean
  /** Hears that somebody opens an app. */
  onOpen: () => void
}

/** The apps of the workspace, and a field that finds them by their name in any language. */
export function AppDirectory({ apps, counts, isInline, onOpen }: AppDirectoryProps) {
  const t = useText()
  const { language } = useLanguage()
  const isPhone = usePhoneLayout()
  const access = useWorkspaceAccess()
  const { user } = useAuth()
  const [query, setQuery] = useState('')
  const mayUseApps = !user?.access_settings || hasWorkspaceAppAccess(user, user.access_settings, getActiveWorkspaceId())
  const listed = listApps(apps, access, mayUseApps, query)

  const tilesOf = (some: readonly LauncherApp[]) =>
    some.map(app => (
      <AppTile
        key={app.id}
        app={app}
        count={app.badge ? counts[app.badge] : 0}
        isLocked={isLocked(app, access)}
        onOpen={onOpen}
      />
    ))
  return (
    <>
      <RiridaSearchInput
        placeholder={t('Search apps')}
        aria-label={t('Search apps')}
        value={query}
        onChange={event => setQuery(event.target.value)}
      />
      {listed.length === 0 ? (
        <p role={access.loading ? 'status' : undefined} className="rd-launcher-empty">
          <RiridaLock size={16} />
          {access.loading ? t('Loading apps…') : t('No matching app found.')}
        </p>
      ) : isPhone && !isInline ? (
        APP_GROUPS.map(({ id, icon: Icon, ...names }) => {
          const own = listed.filter(({ group }) => group === id)
          if (!own.length) return null
          return (
            <section key={id} aria-labelledby={`app-group-${id}`} className="rd-app-group">
              <h3 id={`app-group-${id}`}>
                <Icon size={14} />
                {pickLanguageText(language, names.en, names.fa, names.tr)}
              </h3>
              {tilesOf(own)}
            </section>
          )
        })
      ) : (
        <div className="rd-app-tiles">{tilesOf(listed)}</div>
      )}
    </>
  )
}
