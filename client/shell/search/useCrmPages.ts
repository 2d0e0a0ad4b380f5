import { useAnswer } from '#client/core/data/useAnswer.ts'
import { useActiveWorkspaceId } from '#client/core/session/useActiveWorkspaceId.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { getCrmAccess } from '#client/shell/search/data.ts'
import type { LauncherApp } from '#client/ui/frame/launcherApps.ts'
import { pickLanguageText } from '#common/core/text/language.ts'
import { isSectionOpen } from '#common/crm/foundation/isSectionOpen.ts'
import { CrmSectionRegistry, titleOfCrmSection } from '#common/crm/foundation/sections.ts'

const sections = ['get-started' as const, ...CrmSectionRegistry.flatMap(group => group.sections.map(({ key }) => key))]

/** The sections of the CRM that the person may open. `app`: that itself, once they look for something and may open it. */
export function useCrmPages(app: Pick<LauncherApp, 'icon' | 'en' | 'fa' | 'tr'> | undefined) {
  const { language } = useLanguage()
  const workspace = useActiveWorkspaceId()
  const { answer: access } = useAnswer(async () => app && getCrmAccess({}), undefined, app && workspace)
  if (!app || !access) return []
  return sections
    .filter(key => isSectionOpen(key, access.capabilities))
    .map(key => ({
      page: `CRM?section=${key}`,
      icon: app.icon,
      title: pickLanguageText(language, ...titleOfCrmSection(key)),
      scope: pickLanguageText(language, app.en, app.fa, app.tr),
    }))
}
