import { useDates } from '#client/core/text/useDates.ts'
import { useText } from '#client/roles/machines/copy.ts'
import { CopyField } from '#client/roles/machines/CopyField.tsx'
import { KeyMaker } from '#client/roles/machines/KeyMaker.tsx'
import type { Machines } from '#client/roles/machines/useMachines.ts'
import { RiridaPeople } from '#client/ui/icons/RiridaPeople.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { useAppDialogs } from '#client/ui/kit/useAppDialogs.ts'
import { SettingsPanel } from '#client/ui/settings/SettingsPanel.tsx'

/** The token with which the company's directory keeps the list of people. */
export function DirectoryToken({ workspaceId, machines }: { workspaceId: string; machines: Machines }) {
  const t = useText()
  const { formatDate } = useDates()
  const { confirm } = useAppDialogs()
  const { scim, scimToken, running } = machines

  const isSure = () =>
    confirm({
      tone: 'danger',
      title: t('Revoke {0}?', t('the SCIM token')),
      description: t('Whatever uses it loses access at once.'),
      confirmLabel: t('Revoke'),
      cancelLabel: t('Cancel'),
    })
  return (
    <SettingsPanel
      icon={RiridaPeople}
      title={t('User provisioning (SCIM)')}
      description={t('The directory of your company creates, changes and deactivates people here.')}
    >
      <div className="flex flex-col gap-lg">
        <CopyField label={t('Address')} value={`${location.origin}/api/scim/v2/${workspaceId}`} />
        <p className="text-muted">
          {scim ? t('Made by {0} on {1}', scim.created_by, formatDate(scim.created_date)) : t('No token yet')}
        </p>
        {scim && <KeyMaker of={scim} />}
        {scimToken && (
          <CopyField label={t('New token')} value={scimToken} hint={t('Copy this now. It is not shown again.')} />
        )}
        <div className="flex flex-wrap gap-sm">
          <Button
            variant="outline"
            busy={running === 'scim'}
            onClick={async () => (!scim || (await isSure())) && void machines.rotateScimToken()}
          >
            {scim ? t('Rotate token') : t('Create token')}
          </Button>
          {scim && (
            <Button
              variant="ghost"
              disabled={!!running}
              onClick={async () => (await isSure()) && void machines.revokeScimToken()}
            >
              {t('Revoke')}
            </Button>
          )}
        </div>
      </div>
    </SettingsPanel>
  )
}
