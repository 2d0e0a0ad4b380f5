import '#client/crm/collections/collections.css'
import { useSearchParams } from 'react-router'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { CollectionsWorklist } from '#client/crm/collections/CollectionsWorklist.tsx'
import { CommissionProposals } from '#client/crm/collections/CommissionProposals.tsx'
import { useText } from '#client/crm/collections/copy.ts'
import { CreditPlanning } from '#client/crm/collections/CreditPlanning.tsx'
import { useCrmPage } from '#client/crm/foundation/shared/crmPage.ts'
import { CrmPageHeader } from '#client/crm/foundation/shared/CrmPageHeader.tsx'
import { AppPage } from '#client/ui/kit/AppPage.tsx'
import { Tab, TabList, TabPanel, Tabs } from '#client/ui/kit/Tabs.tsx'
import { pickLanguageText } from '#common/core/text/language.ts'
import { titleOfCrmSection } from '#common/crm/foundation/sections.ts'

const views = ['collections', 'credit', 'commissions'] as const

/** What customers still owe and have promised to pay, and what those get who have won it. */
export default function RevenueWorkPage() {
  const t = useText()
  const { language } = useLanguage()
  const { section, open } = useCrmPage()
  const [address] = useSearchParams()
  const view = views.find(each => each === address.get('view')) ?? 'collections'
  const title = pickLanguageText(language, ...titleOfCrmSection(section))
  return (
    <AppPage>
      <CrmPageHeader
        title={title}
        description={t('Original balances and promises, with commission proposals based on first-win credit.')}
      />
      <Tabs value={view} onValueChange={view => open({ section, view }, { replace: true })}>
        <TabList aria-label={title}>
          <Tab value="collections">{t('Collections worklist')}</Tab>
          <Tab value="credit">{t('Credit and due-date planning')}</Tab>
          <Tab value="commissions">{t('Commission proposals')}</Tab>
        </TabList>
        <TabPanel value="collections">
          <CollectionsWorklist />
        </TabPanel>
        <TabPanel value="credit">
          <CreditPlanning />
        </TabPanel>
        <TabPanel value="commissions">
          <CommissionProposals />
        </TabPanel>
      </Tabs>
    </AppPage>
  )
}
