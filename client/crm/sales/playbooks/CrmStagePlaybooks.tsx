import { useRecords } from '#client/core/data/useRecords.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { useCrmPage } from '#client/crm/foundation/shared/crmPage.ts'
import { CrmPageHeader } from '#client/crm/foundation/shared/CrmPageHeader.tsx'
import { useCrmGate } from '#client/crm/foundation/shared/useCrmGate.ts'
import { useFieldWords } from '#client/crm/records/shared/fields/useFieldWords.ts'
import { useText } from '#client/crm/sales/playbooks/copy.ts'
import { openPlaybookEditor } from '#client/crm/sales/playbooks/openPlaybookEditor.ts'
import { useAskedFields } from '#client/crm/sales/playbooks/useAskedFields.ts'
import { RiridaRoute } from '#client/ui/icons/RiridaRoute.ts'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { AppPage } from '#client/ui/kit/AppPage.tsx'
import { Badge } from '#client/ui/kit/Badge.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import { SettingsPanel } from '#client/ui/settings/SettingsPanel.tsx'
import type { RecordOf } from '#common/core/records.ts'
import { joinFacts } from '#common/core/text/joinFacts.ts'
import { pickLanguageText } from '#common/core/text/language.ts'
import type { SalesStage } from '#common/crm/configuration/records.ts'
import { titleOfCrmSection } from '#common/crm/foundation/sections.ts'
import { participantRoleLabels } from '#common/crm/messaging/mail/records.ts'

/** What each stage of each pipeline asks of the deals that come into it. */
export default function CrmStagePlaybooks() {
  const t = useText()
  const { language } = useLanguage()
  const { open } = useCrmPage()
  const pipelines = useRecords('CrmPipeline', { query: { archived: false }, sort: 'created_date' })
  const playbooks = useRecords('CrmStagePlaybook', { limit: 200 })
  const from = playbooks.isLoading || playbooks.error ? playbooks : pipelines
  const isUnread = from.isLoading || !!from.error
  const playbookOf = new Map(playbooks.records.map(playbook => [playbook.key, playbook]))
  return (
    <AppPage>
      <CrmPageHeader
        title={pickLanguageText(language, ...titleOfCrmSection('stage-playbooks'))}
        description={t('What deals have to have before they come into a stage.')}
      />
      {isUnread ? (
        <UnreadRecords error={from.error} reload={from.reload} />
      ) : (
        !pipelines.records.length && (
          <AppEmptyState
            title={t('Deals go through the stages of a pipeline')}
            description={t('There is none yet. Add one first.')}
            action={<Button onClick={() => open({ section: 'configuration' })}>{t('Open configuration')}</Button>}
          />
        )
      )}
      {!isUnread && (
        <div className="settings-area">
          {pipelines.records.map(({ id, name, stages }) => (
            <SettingsPanel key={id} icon={RiridaRoute} title={<bdi>{name}</bdi>}>
              {stages.map(stage => (
                <StageRow key={stage.id} stage={stage} playbook={playbookOf.get(stage.id)} />
              ))}
            </SettingsPanel>
          ))}
        </div>
      )}
    </AppPage>
  )
}

function StageRow({ stage, playbook }: { stage: SalesStage; playbook?: RecordOf<'CrmStagePlaybook'> }) {
  const t = useText()
  const { language } = useLanguage()
  const { titleOf } = useFieldWords()
  const fields = useAskedFields()
  const mayConfigure = useCrmGate().access?.capabilities.configure
  const current = playbook?.archived ? null : playbook?.current
  const asked = joinFacts([
    ...fields.filter(({ name }) => current?.requiredProperties.includes(name)).map(titleOf),
    ...(current?.participantRoles ?? []).map(role => pickLanguageText(language, ...participantRoleLabels[role])),
    current?.requireNextAction && t('Next action'),
  ])
  return (
    <div className="flex flex-wrap items-center gap-md py-sm">
      <div className="min-w-[200px] flex-1">
        <p className="flex items-center gap-sm font-medium">
          <bdi>{stage.name}</bdi>
          {playbook?.drafted_at && <Badge variant="secondary">{t('Draft')}</Badge>}
        </p>
        <p className="type-caption text-muted">
          <bdi>
            {(mayConfigure && asked) ||
              current?.guidance ||
              (!mayConfigure && t('No playbook is configured for this stage.'))}
          </bdi>
        </p>
      </div>
      {mayConfigure && (
        <Button
          variant="outline"
          size="sm"
          aria-label={`${playbook ? t('Review and edit') : t('Add playbook')}: ${stage.name}`}
          onClick={() => openPlaybookEditor({ stage, playbook })}
        >
          {playbook ? t('Review and edit') : t('Add playbook')}
        </Button>
      )}
    </div>
  )
}
