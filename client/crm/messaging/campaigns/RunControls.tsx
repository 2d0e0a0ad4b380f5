import { useText } from '#client/crm/messaging/campaigns/copy.ts'
import { controlRun, openResumption } from '#client/crm/messaging/campaigns/data.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { useAppDialogs } from '#client/ui/kit/useAppDialogs.ts'
import { GovernanceStatus } from '#client/ui/requests/GovernanceStatus.tsx'
import { useGovernanceWrite } from '#client/ui/requests/useGovernanceWrite.ts'
import type { RecordOf } from '#common/core/records.ts'

interface RunControlsProps {
  run: RecordOf<'CrmCampaignRun'>
  campaign: RecordOf<'CrmCampaign'>
}

/** Pauses a run, lets it go on, or ends it for those who still wait. */
export function RunControls({ run, campaign: { name, channel } }: RunControlsProps) {
  const t = useText()
  const { confirm } = useAppDialogs()
  const write = useGovernanceWrite('CAMPAIGN_CONTROL', run.id)
  const control = (action: 'pause' | 'resume' | 'cancel') =>
    void write.run(controlRun, { run_id: run.id, action }, name)
  const cancel = async () => {
    const isSure = await confirm({
      title: t('Cancel remaining recipients'),
      description: t('Whoever still waits gets nothing. What has left already stays as it is.'),
      confirmLabel: t('Cancel remaining recipients'),
      cancelLabel: t('Keep the run'),
      destructive: true,
    })
    if (isSure) control('cancel')
  }
  return (
    <>
      <div className="flex flex-wrap gap-sm">
        {run.controlState === 'ACTIVE' ? (
          <Button size="sm" variant="secondary" disabled={write.isLocked} onClick={() => control('pause')}>
            {t('Pause run')}
          </Button>
        ) : (
          <Button
            size="sm"
            disabled={write.isLocked}
            // Text messages cost money: somebody looks first at how many there still are.
            onClick={() => (channel === 'SMS' ? openResumption({ run, name }) : control('resume'))}
          >
            {t('Resume run')}
          </Button>
        )}
        <Button size="sm" variant="ghost" disabled={write.isLocked} onClick={cancel}>
          {t('Cancel remaining recipients')}
        </Button>
      </div>
      <GovernanceStatus write={write} />
    </>
  )
}
