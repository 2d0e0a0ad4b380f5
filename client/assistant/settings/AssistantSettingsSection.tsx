import { useText } from '#client/assistant/settings/copy.ts'
import { openOrlekControls } from '#client/assistant/settings/openOrlekControls.ts'
import { OrlekRequestsPanel } from '#client/assistant/settings/OrlekRequestsPanel.tsx'
import { RiridaAi } from '#client/ui/icons/RiridaAi.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { SettingsPanel } from '#client/ui/settings/SettingsPanel.tsx'

/** Leads from the person's settings to those of the assistant. */
export default function AssistantSettingsSection() {
  const t = useText()
  return (
    <SettingsPanel
      icon={RiridaAi}
      title={t('Orlek controls')}
      description={t('What Orlek may read and do, your daily briefing, and how it prepares your meetings.')}
      control={<Button onClick={() => openOrlekControls()}>{t('Open Orlek controls')}</Button>}
    >
      <OrlekRequestsPanel />
    </SettingsPanel>
  )
}
