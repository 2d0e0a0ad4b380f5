/*
 * Lays out the market page in three tabs. The address holds which one is open: choosing a tab
 * writes marketTab there and the page reads it back, so it needs no state of its own and a reload
 * keeps the tab. Payments join the shops only for those who may configure the CRM.
 */
import { useSearchParams } from 'react-router'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useCrmPage } from '#client/crm/foundation/shared/crmPage.ts'
import { CrmPageHeader } from '#client/crm/foundation/shared/CrmPageHeader.tsx'
import { useCrmGate } from '#client/crm/foundation/shared/useCrmGate.ts'
import { CommerceConnectionsTab } from '#client/crm/market/commerce/CommerceConnectionsTab.tsx'
import { useText } from '#client/crm/market/copy.ts'
import { LoyaltyPartnersTab } from '#client/crm/market/loyalty/LoyaltyPartnersTab.tsx'
import { FieldVisitsTab } from '#client/crm/market/visits/FieldVisitsTab.tsx'
import { Slot } from '#client/ui/frame/Slot.tsx'
import { AppPage } from '#client/ui/kit/AppPage.tsx'
import { Tab, TabList, TabPanel, Tabs } from '#client/ui/kit/Tabs.tsx'
import { pickLanguageText } from '#common/core/text/language.ts'
import { titleOfCrmSection } from '#common/crm/foundation/sections.ts'

/** Shops, payments, visits and programs for customers, each in its tab. */
export default function MarketWorkflowsSection() {
  const t = useText()
  const { language } = useLanguage()
  const { open } = useCrmPage()
  const [address] = useSearchParams()
  const mayConfigure = useCrmGate().access?.capabilities.configure
  const title = pickLanguageText(language, ...titleOfCrmSection('market'))
  // The keys serve as marketTab in the address, as the value of each tab and, written out again,
  // as the value of its panel below. Renaming one means changing its panel as well, and addresses
  // with the former name then open commerce. The order here is the order of the tabs.
  const tabs = { commerce: t('Commerce connections'), visits: t('Field visits'), programs: t('Loyalty and partners') }
  // A missing or unknown name leads to commerce. The check below looks at own keys only, so that a
  // word such as “toString” does not pass for a tab.
  const asked = address.get('marketTab') ?? ''
  return (
    <AppPage>
      <CrmPageHeader title={title} description={t('Shop orders, field visits and partner programs.')} />
      <Tabs
        value={Object.hasOwn(tabs, asked) ? asked : 'commerce'}
        onValueChange={marketTab => open({ section: 'market', marketTab }, { replace: true })}
      >
        <TabList aria-label={title}>
          {Object.entries(tabs).map(([tab, name]) => (
            <Tab key={tab} value={tab}>
              {name}
            </Tab>
          ))}
        </TabList>
        <TabPanel value="commerce" className="grid gap-2xl">
          <CommerceConnectionsTab />
          {mayConfigure && <Payments />}
        </TabPanel>
        <TabPanel value="visits">
          <FieldVisitsTab />
        </TabPanel>
        <TabPanel value="programs">
          <LoyaltyPartnersTab />
        </TabPanel>
      </Tabs>
    </AppPage>
  )
}

/** They come once the shops above them are known, and stay where they are. */
function Payments() {
  // Asks for the shops with the same sort as the tab above. The slot appears when there are shops
  // or when loading has ended, even with none; records already there keep it in place while they
  // load again.
  const { records, isLoading } = useRecords('CrmCommerceConnection', { sort: 'created_date' })
  return (records.length > 0 || !isLoading) && <Slot name="MarketPayments" with={{}} />
}
