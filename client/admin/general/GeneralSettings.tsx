import { saveWorkspace, saveWorkspaceConfig } from '#client/admin/data.ts'
import { useText } from '#client/admin/general/copy.ts'
import { SaveChanges } from '#client/admin/SaveChanges.tsx'
import { WorkspaceLogo } from '#client/admin/shared/WorkspaceLogo.tsx'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { useRecord } from '#client/core/data/useRecord.ts'
import { useRecords } from '#client/core/data/useRecords.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { RiridaBranding } from '#client/ui/icons/RiridaBranding.ts'
import { RiridaPlug } from '#client/ui/icons/RiridaPlug.ts'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import { SectionState } from '#client/ui/settings/SectionState.tsx'
import { SettingsPanel } from '#client/ui/settings/SettingsPanel.tsx'
import { useSettingsForm } from '#client/ui/settings/useSettingsForm.ts'

/** The name and the sign of the workspace, and for its owner what another system calls it. */
export default function GeneralSettings() {
  const t = useText()
  const access = useWorkspaceAccess()
  const { canOpenOwnerSettings: isOwner } = access
  const { record: workspace, isLoading, error, reload } = useRecord('Workspace', access.workspace?.id)
  const configs = useRecords('WorkspaceConfig', isOwner ? { limit: 1 } : null)
  const { external_workspace_id = '', external_api_token = '' } = configs.records[0] ?? {}
  const { name = '', logo_url } = workspace ?? {}
  const stored = { name, logo_url: logo_url ?? '', external_workspace_id, external_api_token }
  const form = useSettingsForm(stored, async ({ name, logo_url, ...external }) => {
    // Nobody means a workspace without a name.
    const changes = { ...(name?.trim() && { name: name.trim() }), ...(logo_url !== undefined && { logo_url }) }
    if (Object.keys(changes).length) await saveWorkspace(workspace!.id, changes)
    if (Object.keys(external).length) await saveWorkspaceConfig(external)
    toast({ title: t('General settings saved') })
  })
  const { value, edit } = form
  const field = (name: keyof typeof stored) => ({
    value: value[name],
    onChange: ({ target }: { target: { value: string } }) => edit({ [name]: target.value }),
  })

  return (
    <SectionState
      label={t('General')}
      isLoading={(isLoading && !workspace) || (configs.isLoading && !configs.records.length)}
      error={(!workspace && error) || (!configs.records.length && configs.error)}
      onRetry={() => {
        reload()
        configs.reload()
      }}
    >
      <SettingsPanel
        icon={RiridaBranding}
        title={t('General')}
        description={t('How the workspace is called, and by which sign people find it.')}
        bodyClassName="grid gap-lg"
      >
        <FormField label={t('Workspace name')}>
          <Input dir="auto" maxLength={200} {...field('name')} />
        </FormField>
        <WorkspaceLogo workspace={value} onChange={logo_url => edit({ logo_url })} />
      </SettingsPanel>
      {isOwner && (
        <SettingsPanel
          icon={RiridaPlug}
          title={t('Another system')}
          description={t('What another system calls this workspace, and the token with which it lets you in.')}
          bodyClassName="grid gap-lg md:grid-cols-2"
        >
          <FormField label={t('External workspace ID')}>
            <Input dir="ltr" autoComplete="off" maxLength={1000} {...field('external_workspace_id')} />
          </FormField>
          <FormField label={t('External API token')}>
            <Input
              dir="ltr"
              autoComplete="off"
              maxLength={1000}
              {...field('external_api_token')}
              // Its end alone is no token: whoever changes it enters another one.
              onFocus={({ target }) => target.select()}
            />
          </FormField>
        </SettingsPanel>
      )}
      <SaveChanges form={form} />
    </SectionState>
  )
}
