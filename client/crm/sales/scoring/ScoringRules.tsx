import { useLanguage } from '#client/core/text/useLanguage.ts'
import { DefinitionList } from '#client/crm/configuration/shared/DefinitionList.tsx'
import { CrmPageHeader } from '#client/crm/foundation/shared/CrmPageHeader.tsx'
import { useText } from '#client/crm/sales/scoring/copy.ts'
import { openScoringRule } from '#client/crm/sales/scoring/openScoringRule.ts'
import { RiridaGauge } from '#client/ui/icons/RiridaGauge.ts'
import { AppPage } from '#client/ui/kit/AppPage.tsx'
import { joinFacts } from '#common/core/text/joinFacts.ts'
import { pickLanguageText } from '#common/core/text/language.ts'
import { titleOfCrmSection } from '#common/crm/foundation/sections.ts'

/** The rules by which leads get points. */
export default function ScoringRules() {
  const t = useText()
  const { language } = useLanguage()
  return (
    <AppPage>
      <CrmPageHeader title={pickLanguageText(language, ...titleOfCrmSection('lead-scoring'))} />
      <div className="settings-area">
        <DefinitionList
          kind="CrmScoringRule"
          icon={RiridaGauge}
          title={t('Scoring rules')}
          description={t(
            'Versioned rules, an explanation for each score, and reviewed assignment from the active customer territory.',
          )}
          describe={({ version, current }) =>
            joinFacts([
              !!version && t('Version {0}', version),
              current && t('Conditions: {0}', current.conditions.length),
              current?.routeFromTerritory && t('Recommends the owner'),
            ])
          }
          edit={rule => openScoringRule({ rule })}
          words={{
            add: t('New scoring rule'),
            none: t('No scoring rules have been saved.'),
            closed: t('Whoever configures the CRM publishes new rules.'),
          }}
          isWhole
        />
      </div>
    </AppPage>
  )
}
