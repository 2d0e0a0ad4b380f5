/*
 * Shows the apps of the current workspace as cards and opens a preview of the one chosen. The list
 * of keys sets the choice and the order, while everything shown about an app comes from
 * LAUNCHER_APPS. Apps whose page is not registered or that are not visible in the workspace are
 * left out. The outer component exists only to start the catalogue afresh for each workspace.
 */
import { useState } from 'react'
import { AppPreview } from '#client/apps/AppPreview.tsx'
import { useText } from '#client/apps/copy.ts'
import { IntegrationFeatures } from '#client/apps/IntegrationFeatures.tsx'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { hasPage } from '#client/core/navigation/pageRegistry.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { LAUNCHER_APPS, type LauncherApp } from '#client/ui/frame/launcherApps.ts'
import { AppPage, AppPageGrid } from '#client/ui/kit/AppPage.tsx'
import { AppPageHeader } from '#client/ui/kit/AppPageHeader.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { RiridaCard } from '#client/ui/kit/RiridaCard.tsx'
import { pickLanguageText } from '#common/core/text/language.ts'

/** The apps of the catalogue, in their order. */
const APP_STORE_MODULE_KEYS = [
  'tasks',
  'chat',
  'office',
  'crm',
  'email',
  'documents',
  'calendar',
  'meet',
  'clips',
  'vault',
  'remote',
]

/** The apps of the workspace, one by one. */
export default function AppStore() {
  const { workspace } = useWorkspaceAccess()
  // A new key makes React mount a new Catalogue, so a preview opened in one workspace does not
  // stay open after changing to another. 'none' stands in while there is no workspace.
  return <Catalogue key={workspace?.id ?? 'none'} />
}

function Catalogue() {
  const t = useText()
  const { language } = useLanguage()
  const { isAppVisible } = useWorkspaceAccess()
  // The app whose preview is open, or null. The dialog is mounted only while this is set, and
  // closing it sets null again.
  const [shown, setShown] = useState<LauncherApp | null>(null)
  // Goes through the keys rather than the launcher's apps, so that the order above holds whatever
  // the order there. A key without a launcher app yields an empty array, which flatMap dissolves;
  // with map, undefined would remain and the filter would fail on taking it apart.
  const apps = APP_STORE_MODULE_KEYS.flatMap(key => LAUNCHER_APPS.find(({ id }) => id === key) ?? []).filter(
    ({ page, entitlement }) => hasPage(page) && isAppVisible(entitlement),
  )
  return (
    <AppPage>
      <AppPageHeader
        title={t('App Store')}
        description={t('The apps of this workspace, and what each brings to the others.')}
      />
      <AppPageGrid>
        {apps.map(app => {
          const { id, icon: Icon, en, fa, tr, descriptionEn, descriptionFa, descriptionTr } = app
          // Used twice: as the heading, and in the label of the button. All the buttons read the
          // same on screen, so the label is what tells them apart for a screen reader.
          const name = pickLanguageText(language, en, fa, tr)
          return (
            <RiridaCard key={id} interactive={false} className="flex flex-col gap-md">
              <h2 className="flex items-center gap-sm type-h3">
                <Icon size={28} aria-hidden />
                {name}
              </h2>
              <p>{pickLanguageText(language, descriptionEn, descriptionFa, descriptionTr)}</p>
              <IntegrationFeatures app={id} />
              <Button
                variant="outline"
                size="sm"
                className="mt-auto self-start"
                aria-label={t('Preview {0}', name)}
                onClick={() => setShown(app)}
              >
                {t('Preview')}
              </Button>
            </RiridaCard>
          )
        })}
      </AppPageGrid>
      {shown && <AppPreview app={shown} onClose={() => setShown(null)} />}
    </AppPage>
  )
}
