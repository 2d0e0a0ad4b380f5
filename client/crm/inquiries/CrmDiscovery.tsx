import { useLanguage } from '#client/core/text/useLanguage.ts'
import { CrmPageHeader } from '#client/crm/foundation/shared/CrmPageHeader.tsx'
import { useCrmGate } from '#client/crm/foundation/shared/useCrmGate.ts'
import { AssignedInquiries } from '#client/crm/inquiries/AssignedInquiries.tsx'
import { useText } from '#client/crm/inquiries/copy.ts'
import { DiscoverySearch } from '#client/crm/inquiries/DiscoverySearch.tsx'
import { AppPage } from '#client/ui/kit/AppPage.tsx'
import { pickLanguageText } from '#common/core/text/language.ts'
import { titleOfCrmSection } from '#common/crm/foundation/sections.ts'

/** Finds what was said and written about customers, wherever that was, and what visitors of the website have written. */
export default function CrmDiscovery() {
  const t = useText()
  const { language } = useLanguage()
  const { access } = useCrmGate()
  return (
    <AppPage>
      <CrmPageHeader
        title={pickLanguageText(language, ...titleOfCrmSection('discovery'))}
        description={t('Search permitted originals with your current access.')}
      />
      <DiscoverySearch />
      {access?.capabilities.configure && <AssignedInquiries />}
    </AppPage>
  )
}
