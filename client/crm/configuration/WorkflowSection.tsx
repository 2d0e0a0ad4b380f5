import { useRecords } from '#client/core/data/useRecords.ts'
import { useText } from '#client/crm/configuration/copy.ts'
import { openPipelineEditor, openQueueEditor } from '#client/crm/configuration/shared/openConfiguration.ts'
import { useCrmGate } from '#client/crm/foundation/shared/useCrmGate.ts'
import { RiridaHandshake } from '#client/ui/icons/RiridaHandshake.ts'
import { RiridaHeadset } from '#client/ui/icons/RiridaHeadset.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import { SettingsPanel } from '#client/ui/settings/SettingsPanel.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { noServiceGoals } from '#common/crm/operations/serviceGoals.ts'

interface WorkflowSectionProps {
  type: 'pipelines' | 'queues'
  /** Shows those that are archived too. */
  isWhole?: boolean
  /** The first thing to do here. */
  isNext?: boolean
}

/** The ways in which a workspace sells or helps. Whoever configures the CRM changes them right here. */
export function WorkflowSection({ type, isWhole, isNext }: WorkflowSectionProps) {
  const t = useText()
  const mayConfigure = useCrmGate().access?.capabilities.configure
  const search = { query: isWhole ? {} : { archived: false }, sort: 'created_date' } as const
  const pipelines = useRecords('CrmPipeline', type === 'pipelines' ? search : null)
  const queues = useRecords('CrmQueue', type === 'queues' ? search : null)
  const { records, isLoading, error, reload } = type === 'pipelines' ? pipelines : queues

  const add = type === 'pipelines' ? openPipelineEditor : openQueueEditor
  const edit = (record: RecordOf<'CrmPipeline'> | RecordOf<'CrmQueue'>) =>
    'stages' in record ? openPipelineEditor({ pipeline: record }) : openQueueEditor({ queue: record })
  const describeTargets = ({ service_goals }: RecordOf<'CrmQueue'>) => {
    const { responseGoalMinutes: response, resolutionGoalMinutes: resolution } = service_goals ?? noServiceGoals
    return [
      response && t('First response within {0} min', response),
      resolution && t('Resolution within {0} min', resolution),
    ]
      .filter(Boolean)
      .join(' · ')
  }
  return (
    <SettingsPanel
      icon={type === 'pipelines' ? RiridaHandshake : RiridaHeadset}
      title={type === 'pipelines' ? t('Sales pipeline') : t('Support queue')}
      description={
        type === 'pipelines'
          ? t('The stages through which your deals go, from the first call to the contract.')
          : t('Where requests for help wait until somebody takes them.')
      }
    >
      {records.map(record => (
        <div key={record.id} className="flex flex-wrap items-center gap-md py-sm">
          <div className="min-w-[200px] flex-1">
            <p className="font-medium">
              <bdi>{record.name}</bdi>
              {record.archived && <span className="ms-sm type-caption text-muted">{t('Archived')}</span>}
            </p>
            <p className="type-caption text-muted">
              <bdi>
                {'stages' in record ? record.stages.map(({ name }) => name).join(' · ') : describeTargets(record)}
              </bdi>
            </p>
          </div>
          {mayConfigure && (
            <Button variant="outline" size="sm" onClick={() => edit(record)}>
              {t('Review and edit')}
            </Button>
          )}
        </div>
      ))}
      {!records.length &&
        (error ? (
          <UnreadRecords error={error} reload={reload} />
        ) : (
          // While it loads, its room is kept.
          <p className={isLoading ? 'invisible' : 'text-muted'}>{t('No workflow configured yet.')}</p>
        ))}
      {mayConfigure ? (
        <Button variant={isNext ? undefined : 'outline'} size="sm" className="mt-sm" onClick={() => add()}>
          {type === 'pipelines' ? t('Add sales pipeline') : t('Add support queue')}
        </Button>
      ) : (
        <p className="type-caption text-muted">{t('Your workspace administrator can configure these workflows.')}</p>
      )}
    </SettingsPanel>
  )
}
