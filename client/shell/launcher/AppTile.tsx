import type { CSSProperties } from 'react'
import { useLocation } from 'react-router'
import { currentHostPage } from '#client/core/navigation/productHosts.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useSimpleView } from '#client/dashboards/shared/simpleView.ts'
import { HeardCount } from '#client/shell/frame/HeardCount.tsx'
import { useText } from '#client/shell/launcher/copy.ts'
import { lockedAppExplanation } from '#client/shell/shared/lockedAppExplanation.ts'
import { routeOfTab } from '#client/shell/simple/appTabs.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { AppTabLink } from '#client/ui/frame/AppTabLink.tsx'
import { type LauncherApp, resolveAppPage } from '#client/ui/frame/launcherApps.ts'
import { ShellCountBadge } from '#client/ui/frame/ShellCountBadge.tsx'
import { RiridaLock } from '#client/ui/icons/RiridaLock.ts'
import { usePhoneLayout } from '#client/ui/viewport/usePhoneLayout.ts'
import { pickLanguageText } from '#common/core/text/language.ts'

/** On a phone each app stands on a ground of its own colour. */
const tones: Record<string, string | undefined> = {
  calendar: 'success',
  email: 'success',
  forms: 'success',
  documents: 'automation',
  office: 'automation',
  support: 'automation',
  members: 'automation',
  chat: 'primary',
  meet: 'primary',
  vault: 'primary',
  rollcall: 'primary',
}

interface AppTileProps {
  app: LauncherApp
  count: number
  isLocked: boolean
  onOpen: () => void
}

export function AppTile({ app, count, isLocked, onOpen }: AppTileProps) {
  const t = useText()
  const { language } = useLanguage()
  const isPhone = usePhoneLayout()
  const { enabled: isSimple } = useSimpleView()
  const isCurrent = useIsCurrent(app)
  const Icon = app.icon
  const name = pickLanguageText(language, app.en, app.fa, app.tr)
  const look = {
    className: 'rd-app-tile',
    style: { '--app-tone': `var(--rd-${tones[app.id] ?? 'info'})` } as CSSProperties,
  }
  const content = (
    <>
      <span className="rd-app-tile-icon">
        <Icon size={28} />
        {isLocked ? (
          <RiridaLock size={12} />
        ) : (
          <ShellCountBadge value={count} tone="danger" placement="floating" ariaHidden />
        )}
      </span>
      <b>{name}</b>
      <small aria-hidden>{pickLanguageText(language, app.descriptionEn, app.descriptionFa, app.descriptionTr)}</small>
    </>
  )
  const explanation = lockedAppExplanation(language)
  if (isLocked)
    return (
      <button
        type="button"
        aria-disabled
        aria-label={t('{0} (Locked)', name)}
        title={explanation}
        data-locked
        onClick={() => toast({ variant: 'info', title: explanation })}
        {...look}
      >
        {content}
      </button>
    )
  return (
    <AppTabLink
      app={app.entitlement}
      page={(isSimple && routeOfTab(app.id)) || resolveAppPage(app, isPhone ? 'mobile' : 'desktop')}
      aria-current={isCurrent ? 'page' : undefined}
      onClick={event => {
        const isPlain = event.button === 0 && !(event.metaKey || event.ctrlKey || event.shiftKey || event.altKey)
        if (isPlain) onOpen()
      }}
      {...look}
    >
      {content} <HeardCount value={count} />
    </AppTabLink>
  )
}

/** Help stands in other pages too. */
function useIsCurrent({ id, activePages }: LauncherApp) {
  const { pathname, search } = useLocation()
  const page = (pathname === '/' && currentHostPage()) || pathname.split('/')[1] || 'Home'
  const query = new URLSearchParams(search)
  const isSupport =
    page === 'Support' ||
    (page === 'Settings' && query.get('section') === 'support') ||
    (page === 'PlatformAdmin' && query.get('management') === 'support')
  return id === 'support' ? isSupport : !isSupport && page !== 'SimpleDashboard' && activePages.includes(page)
}
