import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/crm/foundation/copy.ts'
import { crmScreens, preloadCrmSection } from '#client/crm/foundation/crmSections.ts'
import { AppNavigation } from '#client/shell/shared/AppNavigation.tsx'
import { useShellContext } from '#client/shell/shared/ShellContext.ts'
import { LateContent } from '#client/ui/loaders/LateContent.tsx'
import { pickLanguageText } from '#common/core/text/language.ts'
import { CrmSectionRegistry, type CrmSectionKey } from '#common/crm/foundation/sections.ts'

interface CrmNavigationProps {
  active: CrmSectionKey
  open: (section: CrmSectionKey) => void
}

/** All sections that have something in them: beside the page, and on a phone in a sheet. */
export function CrmNavigation({ active, open }: CrmNavigationProps) {
  const t = useText()
  const { language } = useLanguage()
  const groups = CrmSectionRegistry.map(({ id, title, sections }) => ({
    id,
    label: pickLanguageText(language, ...title),
    collapsible: true,
    items: sections.flatMap(({ key, title }) => {
      const screen = crmScreens.get(key)
      if (!screen) return []
      const { icon, Count } = screen
      const mark = Count && (
        <LateContent name={key} place={() => null}>
          <Count />
        </LateContent>
      )
      return { id: key, label: pickLanguageText(language, ...title), icon, mark }
    }),
  })).filter(({ items }) => items.length)
  return (
    <AppNavigation
      title={t('CRM')}
      subtitle={useShellContext()?.workspace?.name ?? ''}
      groups={groups}
      active={active}
      onSelect={key => open(key as CrmSectionKey)}
      onSelectIntent={key => preloadCrmSection(key as CrmSectionKey)}
      storageKey="ririda:crm-navigation"
    />
  )
}
