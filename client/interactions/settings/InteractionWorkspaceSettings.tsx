import { useLanguage } from '#client/core/text/useLanguage.ts'
import { interactionErrorText } from '#client/interactions/interactionErrorText.ts'
import { BlockedWorkspaces } from '#client/interactions/settings/BlockedWorkspaces.tsx'
import { useText } from '#client/interactions/settings/copy.ts'
import { DefaultInteraction } from '#client/interactions/settings/DefaultInteraction.tsx'
import type { InteractionSettings } from '#client/interactions/settings/normalizeInteractionSettings.ts'
import { useInteractionSettings } from '#client/interactions/settings/useInteractionSettings.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { RiridaBan } from '#client/ui/icons/RiridaBan.ts'
import { RiridaHandshake } from '#client/ui/icons/RiridaHandshake.ts'
import { SectionState } from '#client/ui/settings/SectionState.tsx'
import { SettingsCheckboxRow } from '#client/ui/settings/SettingsCheckboxRow.tsx'
import { SettingsPanel } from '#client/ui/settings/SettingsPanel.tsx'
import { SettingsSaveBar } from '#client/ui/settings/SettingsSaveBar.tsx'
import { useSettingsForm } from '#client/ui/settings/useSettingsForm.ts'

/** What a workspace allows others that would like to work with it, and with whom it shares tasks first. */
export function InteractionWorkspaceSettings({ workspaceId }: { workspaceId: string }) {
  const t = useText()
  const { settings, error, reload, save } = useInteractionSettings(workspaceId)
  return (
    <SectionState label={t('Preferences')} isLoading={!settings} error={!settings && error} onRetry={reload}>
      {settings && <SettingsForm workspaceId={workspaceId} settings={settings} save={save} />}
    </SectionState>
  )
}

interface SettingsFormProps {
  workspaceId: string
  settings: InteractionSettings
  save: (changes: Partial<InteractionSettings>) => Promise<void>
}

function SettingsForm({ workspaceId, settings, save }: SettingsFormProps) {
  const t = useText()
  const { language } = useLanguage()
  const form = useSettingsForm(settings, async changes => {
    await save(changes)
    toast({ title: t('Interaction settings saved') })
  })
  const { value, edit, isChanged, isSaving, failure } = form
  return (
    <div className="settings-area">
      <SettingsPanel
        icon={RiridaHandshake}
        title={t('New connections')}
        description={t('Who may find this workspace, and ask it to work together.')}
        bodyClassName="grid gap-lg"
      >
        <SettingsCheckboxRow
          checked={value.searchable}
          onChange={searchable => edit({ searchable })}
          label={t('Other workspaces can find this one')}
          hint={t('By its name, when somebody there looks for a workspace to connect.')}
        />
        <SettingsCheckboxRow
          checked={value.receiveRequests}
          onChange={receiveRequests => edit({ receiveRequests })}
          label={t('Receive requests')}
          hint={t('Your admins decide about each of them.')}
        />
        <SettingsCheckboxRow
          checked={value.defaultFullInteraction}
          onChange={defaultFullInteraction => edit({ defaultFullInteraction })}
          label={t('Propose a full member connection')}
          hint={t('Requests of this workspace begin with everybody of both sides. You can choose otherwise each time.')}
        />
      </SettingsPanel>
      <SettingsPanel
        icon={RiridaBan}
        title={t('Blocked workspaces')}
        description={t('They neither find this workspace nor ask it. Existing connections stay as they are.')}
      >
        <BlockedWorkspaces
          workspaceId={workspaceId}
          blocked={value.blockedWorkspaceIds}
          onChange={blockedWorkspaceIds => edit({ blockedWorkspaceIds })}
        />
      </SettingsPanel>
      <DefaultInteraction workspaceId={workspaceId} />
      {isChanged && (
        <SettingsSaveBar
          label={t('Save changes')}
          save={form.save}
          undo={() => form.undo()}
          isSaving={isSaving}
          failure={
            failure
              ? { title: t('Interaction settings were not saved'), text: interactionErrorText(failure, language) }
              : undefined
          }
        />
      )}
    </div>
  )
}
