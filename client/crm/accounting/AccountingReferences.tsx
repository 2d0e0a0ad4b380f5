import '#client/crm/accounting/accounting.css'
import { useState } from 'react'
import { useSearchParams } from 'react-router'
import { useRecords } from '#client/core/data/useRecords.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { AccountingConnectionsSection } from '#client/crm/accounting/AccountingConnectionsSection.tsx'
import { AccountingImportPanel } from '#client/crm/accounting/AccountingImportPanel.tsx'
import { useText } from '#client/crm/accounting/copy.ts'
import { CustomerAccounts } from '#client/crm/accounting/CustomerAccounts.tsx'
import { useFinancialGrants } from '#client/crm/accounting/data.ts'
import { NoConnection } from '#client/crm/accounting/NoConnection.tsx'
import { OriginalReferencesSection } from '#client/crm/accounting/OriginalReferencesSection.tsx'
import { useCrmPage } from '#client/crm/foundation/shared/crmPage.ts'
import { CrmPageHeader } from '#client/crm/foundation/shared/CrmPageHeader.tsx'
import { AppPage } from '#client/ui/kit/AppPage.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { Tab, TabList, TabPanel, Tabs } from '#client/ui/kit/Tabs.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import { pickLanguageText } from '#common/core/text/language.ts'
import { titleOfCrmSection } from '#common/crm/foundation/sections.ts'

/** What accounting systems have said, and where new observations come in. */
export default function AccountingReferences() {
  const t = useText()
  const { language } = useLanguage()
  const { open } = useCrmPage()
  const [address] = useSearchParams()
  const { records: connections, isLoading, error, reload } = useRecords('CrmAccountingConnection', { sort: 'name' })
  const mayDo = useFinancialGrants()
  const [chosen, setChosen] = useState('')
  const tabs = {
    resources: t('Original references'),
    customers: t('Customer accounts'),
    import: t('Reviewed imports'),
    connections: t('Connection settings'),
  }
  // Without any connection, that is where to begin, and to go on with the first one.
  const [beganEmpty, setBeganEmpty] = useState<boolean>()
  if (beganEmpty === undefined && !isLoading && !error) setBeganEmpty(!connections.length)
  const tab = address.get('tab') ?? (beganEmpty ? 'connections' : 'resources')
  const show = (next: string) => open({ section: 'accounting', tab: next }, { replace: true })
  const offered =
    tab === 'import' ? connections.filter(({ id, disconnected }) => !disconnected && mayDo(id, 'INGEST')) : connections
  const connection = offered.find(({ id }) => id === chosen) ?? (offered.length === 1 ? offered[0] : undefined)
  const choice = offered.length > 1 && (
    <ChoiceField
      className="mb-lg max-w-[320px]"
      label={t('Accounting connection')}
      placeholder={t('Choose a permitted connection')}
      value={connection?.id ?? ''}
      onChange={setChosen}
      options={offered.map(({ id, name }) => [id, name] as const)}
    />
  )
  return (
    <AppPage>
      <CrmPageHeader
        title={pickLanguageText(language, ...titleOfCrmSection('accounting'))}
        description={t(
          'Connect reviewed original accounts, invoices and payment observations to existing customers and private cases.',
        )}
      />
      <Tabs value={tab} onValueChange={show}>
        <TabList aria-label={t('Accounting workspace')}>
          {Object.entries(tabs).map(([value, label]) => (
            <Tab key={value} value={value}>
              {label}
            </Tab>
          ))}
        </TabList>
        {!connections.length && (isLoading || error) ? (
          <UnreadRecords error={error} reload={reload} />
        ) : (
          <>
            <TabPanel value="resources">
              {choice}
              {offered.length ? (
                <OriginalReferencesSection key={connection?.id} connection={connection} />
              ) : (
                <NoConnection isAny={false} configure={() => show('connections')} />
              )}
            </TabPanel>
            <TabPanel value="customers">
              <CustomerAccounts />
            </TabPanel>
            <TabPanel value="import">
              {choice}
              {offered.length ? (
                <AccountingImportPanel
                  key={connection?.id}
                  connection={connection}
                  onSaved={() => connection && show('resources')}
                />
              ) : (
                <NoConnection isAny={connections.length > 0} configure={() => show('connections')} />
              )}
            </TabPanel>
            <TabPanel value="connections">
              <AccountingConnectionsSection
                onChoose={id => {
                  setChosen(id)
                  show('resources')
                }}
              />
            </TabPanel>
          </>
        )}
      </Tabs>
    </AppPage>
  )
}
