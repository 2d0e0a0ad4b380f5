import { useSearchParams } from 'react-router'
import { useText } from '#client/account/shared/copy.ts'
import { settingsSections } from '#client/account/shared/settingsSections.ts'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { AppPage } from '#client/ui/kit/AppPage.tsx'
import { AppPageHeader } from '#client/ui/kit/AppPageHeader.tsx'
import { Tab, TabList, TabPanel, Tabs } from '#client/ui/kit/Tabs.tsx'
import { LateContent } from '#client/ui/loaders/LateContent.tsx'
import { PageLoader } from '#client/ui/loaders/PageLoader.tsx'
import { UnsavedSettings } from '#client/ui/settings/UnsavedSettings.tsx'
import { pickLanguageText } from '#common/core/text/language.ts'

const allSections = settingsSections.map(section => ({ ...section, Panels: lazyPage(section.load, section.key) }))

/** What people set for themselves, in all their workspaces. */
export default function Settings() {
  const t = useText()
  const { language } = useLanguage()
  const { user } = useAuth()
  const [search, setSearch] = useSearchParams()
  const sections = allSections.filter(({ isFor }) => user && (isFor?.(user) ?? true))
  const chosen = sections.find(({ key }) => key === search.get('section')) ?? sections[0]
  if (!user || !chosen) return null

  return (
    <AppPage>
      <AppPageHeader eyebrow={<bdi>{user.full_name || user.email}</bdi>} title={t('Settings')} />
      <UnsavedSettings>
        <Tabs value={chosen.key} onValueChange={section => setSearch({ section }, { replace: true })}>
          <TabList aria-label={t('Settings')} className="-mt-md border-b border-grid">
            {sections.map(({ key, title }) => (
              <Tab key={key} value={key}>
                {pickLanguageText(language, ...title)}
              </Tab>
            ))}
          </TabList>
          {sections.map(({ key, Panels }) => (
            <TabPanel key={key} value={key} isKept className="settings-area -mt-xl">
              <LateContent name={key} waiting={<PageLoader variant="form" className="pt-xl" />}>
                <Panels />
              </LateContent>
            </TabPanel>
          ))}
        </Tabs>
      </UnsavedSettings>
    </AppPage>
  )
}
