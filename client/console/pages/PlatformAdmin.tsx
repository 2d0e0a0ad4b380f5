import '#client/ui/kit/Tabs.css'
import { useEffect, useRef } from 'react'
import { Link, useSearchParams } from 'react-router'
import { consoleSections } from '#client/console/consoleSections.ts'
import { useText } from '#client/console/copy.ts'
import { pickSection } from '#client/console/pickSection.ts'
import { useOperatorRole } from '#client/console/shared/useOperatorRole.ts'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { AppTabLink } from '#client/ui/frame/AppTabLink.tsx'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { AppPage } from '#client/ui/kit/AppPage.tsx'
import { AppPageHeader } from '#client/ui/kit/AppPageHeader.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { LockedDrawing } from '#client/ui/kit/troubleDrawings.tsx'
import { ContentSkeleton } from '#client/ui/loaders/ContentSkeleton.tsx'
import { LateContent } from '#client/ui/loaders/LateContent.tsx'
import { mayOperate } from '#common/access/operators.ts'
import { pickLanguageText } from '#common/core/text/language.ts'

/** The console of those who run the platform. It goes across all workspaces, and shows what their role includes. */
export default function PlatformAdmin() {
  const t = useText()
  const { language } = useLanguage()
  const access = useWorkspaceAccess()
  const role = useOperatorRole()
  const [search] = useSearchParams()
  const sections = consoleSections.filter(({ isShown }) => isShown?.(access) ?? true)
  const open = role && pickSection(sections, role, search)
  const openLink = useRef<HTMLAnchorElement>(null)
  useEffect(() => {
    const frame = requestAnimationFrame(() => {
      openLink.current?.scrollIntoView({ block: 'nearest', inline: 'center' })
    })
    return () => cancelAnimationFrame(frame)
  }, [open])

  if (!open)
    return (
      <AppEmptyState
        illustration={<LockedDrawing />}
        title={t('This console is not open to you')}
        description={t('It is for those who run the platform. The platform’s owner decides who does what here.')}
      />
    )
  return (
    <AppPage as={open.isPage ? 'div' : undefined}>
      <AppPageHeader
        title={t('Platform Admin')}
        description={t('Your Ririda team’s sales, support and platform operations.')}
        actions={
          access.isRiridaStaff && (
            <Button variant="outline" asChild>
              <AppTabLink page="Inbox">{t('Ririda workspace')}</AppTabLink>
            </Button>
          )
        }
      />
      <nav aria-label={t('Management sections')} className="rd-tabs -mt-md border-b border-grid">
        {sections
          .filter(({ key }) => mayOperate(role, key))
          .map(({ key, title, icon: Icon }) => (
            <Link
              key={key}
              ref={key === open.key ? openLink : undefined}
              to={createPageUrl('PlatformAdmin', { management: key })}
              aria-current={key === open.key ? 'page' : undefined}
              className="rd-tab"
            >
              <Icon aria-hidden />
              {pickLanguageText(language, ...title)}
            </Link>
          ))}
      </nav>
      <LateContent key={open.key} name={open.key} waiting={<ContentSkeleton variant="settings" compact />}>
        <open.Panels />
      </LateContent>
    </AppPage>
  )
}
