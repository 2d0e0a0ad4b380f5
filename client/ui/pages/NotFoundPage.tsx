import { Link } from 'react-router'
import { useText } from '#client/boot/copy.ts'
import { resolveCurrentApp } from '#client/core/navigation/appRecovery.ts'
import { hasPage } from '#client/core/navigation/pageRegistry.ts'
import { getActiveWorkspaceId } from '#client/core/session/sessionStore.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { Brand } from '#client/ui/Brand.tsx'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { NotFoundArtwork } from '#client/ui/kit/drawings.tsx'
import { pickLanguageText } from '#common/core/text/language.ts'

/** Leads back to the app that the person was in. */
export function NotFoundPage() {
  const t = useText()
  const { language } = useLanguage()
  const { user } = useAuth()
  const app = resolveCurrentApp({ accountId: user?.id ?? '', workspaceId: getActiveWorkspaceId() })
  const href = app.href.startsWith('/') && !hasPage(app.href) ? '/' : app.href
  return (
    <main className="grid min-h-dvh grid-rows-[auto_1fr] p-lg md:p-xl">
      <Brand />
      <AppEmptyState
        illustration={<NotFoundArtwork />}
        title={t('Nothing lives at this address')}
        description={t('It may have moved, or the link lost a letter on the way.')}
        action={
          <Button variant="outline" asChild>
            <Link to={href} replace>
              {t('Back to {0}', pickLanguageText(language, app.label, app.labelFa, app.labelTr))}
            </Link>
          </Button>
        }
      />
    </main>
  )
}
