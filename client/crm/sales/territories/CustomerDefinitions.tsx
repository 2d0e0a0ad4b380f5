import { useLanguage } from '#client/core/text/useLanguage.ts'
import { DefinitionList } from '#client/crm/configuration/shared/DefinitionList.tsx'
import { CrmPageHeader } from '#client/crm/foundation/shared/CrmPageHeader.tsx'
import { useCustomerDefinitions } from '#client/crm/sales/shared/useCustomerDefinitions.ts'
import { useText } from '#client/crm/sales/territories/copy.ts'
import { openCustomerDefinition } from '#client/crm/sales/territories/openTerritories.ts'
import { RiridaMap } from '#client/ui/icons/RiridaMap.ts'
import { RiridaSprout } from '#client/ui/icons/RiridaSprout.ts'
import { AppPage } from '#client/ui/kit/AppPage.tsx'
import { pickLanguageText } from '#common/core/text/language.ts'
import { titleOfCrmSection } from '#common/crm/foundation/sections.ts'

/** The stages in the life of customers, and the territories in which they are. */
export default function CustomerDefinitions() {
  const t = useText()
  const { language } = useLanguage()
  const { definitions: stages } = useCustomerDefinitions('CrmLifecycleStage')
  const closed = t('Whoever configures the CRM can change these.')
  return (
    <AppPage>
      <CrmPageHeader
        title={pickLanguageText(language, ...titleOfCrmSection('customer-governance'))}
        description={t(
          'These assignments are independent of lead and deal status and do not grant business-record access.',
        )}
      />
      <div className="settings-area">
        <DefinitionList
          kind="CrmLifecycleStage"
          icon={RiridaSprout}
          title={t('Customer lifecycle')}
          description={t('How far somebody is as a customer, from the first contact on.')}
          describe={({ current }) => {
            const next = stages.filter(({ key, archived }) => !archived && current?.nextKeys.includes(key))
            return next.length ? t('Then {0}', next.map(({ label }) => label).join(', ')) : ''
          }}
          edit={opened => openCustomerDefinition({ kind: 'CrmLifecycleStage', opened })}
          words={{ add: t('Add stage'), none: t('No stages yet'), closed }}
          isWhole
        />
        <DefinitionList
          kind="CrmTerritory"
          icon={RiridaMap}
          title={t('Territories')}
          description={t(
            'Parts of your market. The page of a customer says in which one they are, and who answers for them there.',
          )}
          describe={() => ''}
          edit={opened => openCustomerDefinition({ kind: 'CrmTerritory', opened })}
          words={{ add: t('Add territory'), none: t('No territories yet'), closed }}
          isWhole
        />
      </div>
    </AppPage>
  )
}
