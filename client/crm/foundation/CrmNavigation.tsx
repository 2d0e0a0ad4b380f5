import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/crm/foundation/copy.ts'
import { openDailyView } from '#client/crm/foundation/openDailyView.ts'
import { crmScreens, isOffered, preloadCrmSection } from '#client/crm/foundation/shared/crmSections.ts'
import { useCrmGate } from '#client/crm/foundation/shared/useCrmGate.ts'
import { useDailyView } from '#client/crm/foundation/useDailyView.ts'
import { useShellContext } from '#client/ui/frame/ShellContext.ts'
import { RiridaSettings } from '#client/ui/icons/RiridaSettings.ts'
import { RiridaSliders } from '#client/ui/icons/RiridaSliders.ts'
import { RiridaIconButton } from '#client/ui/kit/RiridaIconButton.tsx'
import { LateContent } from '#client/ui/loaders/LateContent.tsx'
import { AppNavigation, type AppNavigationGroup } from '#client/ui/sidebar/AppNavigation.tsx'
import { pickLanguageText } from '#common/core/text/language.ts'
import { dailyViews } from '#common/crm/foundation/dailyView.ts'
import { type CrmSectionKey, CrmSectionRegistry, titleOfCrmSection } from '#common/crm/foundation/sections.ts'

interface CrmNavigationProps {
  active: CrmSectionKey
  open: (section: CrmSectionKey) => void
}

/** What the person opens every day, and below it all other sections: beside the page, and on a phone in a sheet. */
export function CrmNavigation({ active, open }: CrmNavigationProps) {
  const t = useText()
  const { language } = useLanguage()
  const { access } = useCrmGate()
  const { preset, favorites } = useDailyView()
  const subtitle = useShellContext()?.workspace?.name ?? ''

  const offered = (keys: readonly CrmSectionKey[]) => keys.filter(key => isOffered(key, access?.capabilities))
  const nameOf = (key: CrmSectionKey) => pickLanguageText(language, ...titleOfCrmSection(key))
  const itemOf = (key: CrmSectionKey) => {
    const { icon, Count } = crmScreens.get(key)!
    const mark = Count && (
      <LateContent name={key} place={() => null}>
        <Count />
      </LateContent>
    )
    return { id: key, label: nameOf(key), icon, mark }
  }

  const chosen = offered(favorites)
  const daily = offered(dailyViews[preset].sections).filter(key => !chosen.includes(key))
  const tools = (close: () => void) => (
    <>
      {isOffered('get-started') && (
        <RiridaIconButton
          label={nameOf('get-started')}
          aria-current={active === 'get-started' ? 'page' : undefined}
          onClick={() => {
            close()
            open('get-started')
          }}
        >
          <RiridaSettings size={14} />
        </RiridaIconButton>
      )}
      <RiridaIconButton label={t('Daily view and favorites')} onClick={() => openDailyView()}>
        <RiridaSliders size={14} />
      </RiridaIconButton>
    </>
  )
  const first: AppNavigationGroup[] = [
    ...(chosen.length ? [{ id: 'favorites', label: t('Favorites'), items: chosen.map(itemOf) }] : []),
    { id: 'daily', label: pickLanguageText(language, ...dailyViews[preset].title), items: daily.map(itemOf) },
  ]
  first[0]!.actions = tools
  const others = CrmSectionRegistry.map(({ id, title, sections }) => ({
    id,
    label: pickLanguageText(language, ...title),
    collapsible: true,
    items: offered(sections.map(({ key }) => key))
      .filter(key => !chosen.includes(key) && !daily.includes(key))
      .map(key => ({ ...itemOf(key), icon: undefined })),
  })).filter(({ items }) => items.length)

  return (
    <AppNavigation
      title={t('CRM')}
      subtitle={subtitle}
      groups={access ? [...first, ...others] : []}
      active={active}
      onSelect={key => open(key as CrmSectionKey)}
      addressOf={section => createPageUrl('CRM', { section })}
      onSelectIntent={key => preloadCrmSection(key as CrmSectionKey)}
      storageKey="ririda:crm-navigation"
    />
  )
}
