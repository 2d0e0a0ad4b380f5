import { Activity, useState } from 'react'
import { Navigate, useLocation, useSearchParams } from 'react-router'
import { SettingsNavigation } from '#client/admin/SettingsNavigation.tsx'
import { useText } from '#client/admin/shared/copy.ts'
import { canOpenSettingsSection } from '#client/core/access/pageAccess.ts'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { useRecord } from '#client/core/data/useRecord.ts'
import { lazyPage } from '#client/core/navigation/lazyPage.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { AppPage } from '#client/ui/kit/AppPage.tsx'
import { AppPageHeader } from '#client/ui/kit/AppPageHeader.tsx'
import { LateContent } from '#client/ui/loaders/LateContent.tsx'
import { PageLoader } from '#client/ui/loaders/PageLoader.tsx'
import type { WorkspaceSection } from '#client/ui/sections/WorkspaceSection.ts'
import { UnsavedSettings } from '#client/ui/settings/UnsavedSettings.tsx'
import { pickLanguageText } from '#common/core/text/language.ts'

/** Every Something.workspace.ts of the client, wherever it lies, is a section of this page. */
const files = import.meta.glob<WorkspaceSection>('../../**/*.workspace.ts', { import: 'default', eager: true })

const groups = ['general', 'workspace', 'connections'] as const
const allSections = Object.values(files)
  .toSorted((a, b) => groups.indexOf(a.group) - groups.indexOf(b.group) || a.order - b.order)
  .map(section => ({ ...section, Panels: lazyPage(section.load, section.key) }))

/** How the open workspace works, for those who run it. */
export default function WorkspaceSettings() {
  const { search } = useLocation()
  const { workspace, accountId, canOpenOwnerSettings } = useWorkspaceAccess()
  const query = new URLSearchParams(search)
  if (query.get('section') === 'workSchedule') {
    query.set('section', 'rules')
    return <Navigate to={{ search: `${query}`, hash: 'workspace-calendar-schedule' }} replace />
  }
  // Nothing that was typed for one workspace or by one person is left for another.
  return (
    <UnsavedSettings key={`${accountId}:${workspace?.id}:${canOpenOwnerSettings}`}>
      <Sections />
    </UnsavedSettings>
  )
}

function Sections() {
  const t = useText()
  const { language } = useLanguage()
  const access = useWorkspaceAccess()
  const { record: workspace } = useRecord('Workspace', access.workspace?.id)
  const [search] = useSearchParams()
  const sections = allSections.filter(({ key }) => canOpenSettingsSection(access, key))
  const open = sections.find(({ key }) => key === search.get('section')) ?? sections[0]
  const [opened, setOpened] = useState<readonly string[]>([])
  if (open && !opened.includes(open.key)) setOpened([...opened, open.key])

  return (
    <AppPage>
      <AppPageHeader eyebrow={<bdi>{workspace?.name}</bdi>} title={t('Workspace settings')} />
      <div className="flex flex-col gap-xl lg:flex-row lg:items-start">
        <SettingsNavigation sections={sections} openKey={open?.key} />
        {sections.map(({ key, title, Panels }) => (
          <Activity key={key} mode={key === open?.key ? 'visible' : 'hidden'}>
            {opened.includes(key) && (
              <section
                aria-label={pickLanguageText(language, ...title)}
                className="workspace-section settings-area min-w-0 flex-1 self-stretch"
              >
                <LateContent name={key} waiting={<PageLoader variant="form" className="pt-xl" />}>
                  <Panels />
                </LateContent>
              </section>
            )}
          </Activity>
        ))}
      </div>
    </AppPage>
  )
}
