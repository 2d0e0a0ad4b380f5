import { SettingsPanel } from '#client/account/shared/SettingsPanel.tsx'
import { saveWorkspace } from '#client/admin/data.ts'
import { useText } from '#client/admin/general/copy.ts'
import { WorkspaceLogo } from '#client/admin/general/WorkspaceLogo.tsx'
import { SaveChanges } from '#client/admin/shared/SaveChanges.tsx'
import { SectionState } from '#client/admin/shared/SectionState.tsx'
import { useSettingsForm } from '#client/admin/shared/useSettingsForm.ts'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { useRecord } from '#client/core/data/useRecord.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { RiridaBranding } from '#client/ui/icons/RiridaBranding.ts'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'

/** The name and the sign of the workspace. */
export default function GeneralSettings() {
  const t = useText()
  const access = useWorkspaceAccess()
  const { record: workspace, isLoading, error, reload } = useRecord('Workspace', access.workspace?.id)
  const { name = '', logo_url } = workspace ?? {}
  const form = useSettingsForm({ name, logo_url: logo_url ?? '' }, async changes => {
    // Nobody means a workspace without a name.
    const typed = changes.name?.trim()
    await saveWorkspace(workspace!.id, { ...changes, name: typed || undefined })
    toast({ title: t('General settings saved') })
  })
  const { value, edit } = form
  return (
    <SectionState label={t('General')} isLoading={isLoading && !workspace} error={!workspace && error} onRetry={reload}>
      <SettingsPanel
        icon={RiridaBranding}
        title={t('General')}
        description={t('How the workspace is called, and by which sign people find it.')}
        bodyClassName="grid gap-lg"
      >
        <FormField label={t('Workspace name')}>
          <Input
            dir="auto"
            maxLength={200}
            value={value.name}
            onChange={({ target }) => edit({ name: target.value })}
          />
        </FormField>
        <WorkspaceLogo workspace={value} onChange={logo_url => edit({ logo_url })} />
      </SettingsPanel>
      <SaveChanges form={form} />
    </SectionState>
  )
}
