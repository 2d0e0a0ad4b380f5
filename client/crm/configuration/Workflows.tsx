import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useText } from '#client/crm/configuration/copy.ts'
import { DefinitionList } from '#client/crm/configuration/shared/DefinitionList.tsx'
import { openPipelineEditor, openQueueEditor } from '#client/crm/configuration/shared/openConfiguration.ts'
import { RiridaHandshake } from '#client/ui/icons/RiridaHandshake.ts'
import { RiridaHeadset } from '#client/ui/icons/RiridaHeadset.ts'
import { sayShortly } from '#common/core/text/durations.ts'
import { joinFacts } from '#common/core/text/joinFacts.ts'
import { noServiceGoals } from '#common/crm/operations/serviceGoals.ts'

interface WorkflowsProps {
  isWhole?: boolean
}

function useWorkflowWords() {
  const t = useText()
  return {
    none: t('No workflow configured yet.'),
    closed: t('Your workspace administrator can configure these workflows.'),
  }
}

/** The ways in which a workspace sells. */
export function Pipelines(props: WorkflowsProps) {
  const t = useText()
  const words = useWorkflowWords()
  return (
    <DefinitionList
      kind="CrmPipeline"
      icon={RiridaHandshake}
      title={t('Sales pipeline')}
      description={t('The stages through which your deals go, from the first call to the contract.')}
      describe={({ stages }) => stages.map(({ name }) => name).join(' · ')}
      edit={pipeline => openPipelineEditor({ pipeline })}
      words={{ add: t('Add sales pipeline'), ...words }}
      {...props}
    />
  )
}

/** The ways in which it helps. */
export function Queues(props: WorkflowsProps) {
  const t = useText()
  const { language } = useLanguage()
  const words = useWorkflowWords()
  return (
    <DefinitionList
      kind="CrmQueue"
      icon={RiridaHeadset}
      title={t('Support queue')}
      description={t('Where requests for help wait until somebody takes them.')}
      describe={({ service_goals }) => {
        const goals = service_goals ?? noServiceGoals
        const { responseGoalMinutes: response, resolutionGoalMinutes: resolution, nextReplyMinutes: reply } = goals
        return joinFacts([
          response && t('First response within {0}', sayShortly(response, language)),
          resolution && t('Resolution within {0}', sayShortly(resolution, language)),
          reply && t('Reply within {0}', sayShortly(reply, language)),
        ])
      }}
      edit={queue => openQueueEditor({ queue })}
      words={{ add: t('Add support queue'), ...words }}
      {...props}
    />
  )
}
