/*
 * Shows the settings page that lists the routing configurations, each with a line on its version,
 * queue and number of agents. The list itself comes from DefinitionList, which gets the kind of
 * record, the words and two functions from here: one that describes a configuration and one that
 * opens the editor for it.
 */
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { DefinitionList } from '#client/crm/configuration/shared/DefinitionList.tsx'
import { CrmPageHeader } from '#client/crm/foundation/shared/CrmPageHeader.tsx'
import { useRecordWords } from '#client/crm/records/shared/useRecordWords.ts'
import { useText } from '#client/crm/sales/routing/copy.ts'
import { openRouteEditor } from '#client/crm/sales/routing/openRouteEditor.ts'
import { RiridaUserCheck } from '#client/ui/icons/RiridaUserCheck.ts'
import { AppPage } from '#client/ui/kit/AppPage.tsx'
import { joinFacts } from '#common/core/text/joinFacts.ts'
import { pickLanguageText } from '#common/core/text/language.ts'
import { titleOfCrmSection } from '#common/crm/foundation/sections.ts'

/** Who can get the tickets of each queue. */
export default function ServiceRoutes() {
  const t = useText()
  const { language } = useLanguage()
  // Turns the id of a queue, which is what a configuration holds, into the name that people read.
  const { queueName } = useRecordWords()
  // A configuration at version 3 with two agents is described by its version, the name of its
  // queue and a count of 2. Without a version or a current content, describe hands joinFacts false
  // or undefined in place of that fact. The editor is opened with the route that the list gives;
  // without a route it starts a new configuration.
  return (
    <AppPage>
      <CrmPageHeader
        title={pickLanguageText(language, ...titleOfCrmSection('service-routing'))}
        description={t('Fair assignment from skills, original capacity, availability and current presence.')}
      />
      <div className="settings-area">
        <DefinitionList
          kind="CrmServiceRoute"
          icon={RiridaUserCheck}
          title={t('Routing configurations')}
          description={t(
            'Routing uses current Ririda presence and original Attendance availability. Unknown or stale availability is ineligible.',
          )}
          describe={({ version, current }) =>
            joinFacts([
              !!version && t('Version {0}', version),
              queueName(current?.queueId),
              current && t('Agents: {0}', current.agents.length),
            ])
          }
          edit={route => openRouteEditor({ route })}
          words={{
            add: t('New routing configuration'),
            none: t('No routing configurations have been saved.'),
            closed: t('Your workspace administrator can configure these workflows.'),
          }}
          isWhole
        />
      </div>
    </AppPage>
  )
}
