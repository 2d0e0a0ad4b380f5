import { Link } from 'react-router'
import { resolveCurrentApp } from '#client/core/navigation/appRecovery.ts'
import { hasPage } from '#client/core/navigation/pageRegistry.ts'
import { getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { RiridaArrowLeft } from '#client/ui/icons/RiridaArrowLeft.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { NotFoundArtwork } from '#client/ui/kit/drawings.tsx'
import { useText } from '#client/ui/pages/trouble/copy.ts'
import { StandalonePage } from '#client/ui/pages/trouble/StandalonePage.tsx'
import { pickLanguageText } from '#common/core/text/language.ts'

/** Leads back to the app that the person was in. */
export default function NotFoundPage() {
  const t = useText()
  const { language } = useLanguage()
  const { user } = useAuth()
  const app = resolveCurrentApp({ accountId: user?.id ?? '', workspaceId: getActiveWorkspaceId() })
  const href = app.href.startsWith('/') && !hasPage(app.href) ? '/' : app.href
  return (
    <StandalonePage
      className="not-found-page"
      drawing={<NotFoundArtwork />}
      eyebrow={t('Page not found')}
      title={t('Nothing lives at this address')}
      description={t('It may have moved, or the link lost a letter on the way.')}
    >
      <Button variant="outline" asChild className="mt-lg">
        <Link to={href} replace>
          <RiridaArrowLeft size={16} className="rtl:-scale-x-100" />
          {t('Back to {0}', pickLanguageText(language, app.label, app.labelFa, app.labelTr))}
        </Link>
      </Button>
    </StandalonePage>
  )
}
