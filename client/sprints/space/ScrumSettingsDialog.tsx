import { useState } from 'react'
import { entities } from '#client/core/data/entities.ts'
import { useRecord } from '#client/core/data/useRecord.ts'
import { useText } from '#client/sprints/copy.ts'
import { scrumProblem, ScrumSettingsFields } from '#client/sprints/shared/ScrumSettingsFields.tsx'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { changedFields } from '#common/core/changedFields.ts'
import type { RecordOf } from '#common/core/records.ts'
import { browserTimeZone } from '#common/core/text/timeZones.ts'
import { normalizeConfig } from '#common/sprints/scrumRules.ts'

interface ScrumSettingsDialogProps {
  space: RecordOf<'Space'>
  onClose: () => void
}

export default function ScrumSettingsDialog({ space, onClose }: ScrumSettingsDialogProps) {
  const t = useText()
  // Whoever opens this for the first time wants sprints.
  const [first] = useState(() => normalizeConfig(space.scrum ?? { enabled: true, timezone: browserTimeZone() }))
  const [config, setConfig] = useState(first)
  const workspace_id = space.workspace_id ?? ''
  const { record: now = space } = useRecord('Space', space.id, { workspaceId: workspace_id })
  function save() {
    const scrum = normalizeConfig({ ...(now.scrum ?? first), ...changedFields(first, config) })
    return entities.Space.update(space.id, { workspace_id, scrum })
  }
  return (
    <FormDialog
      title={t('Sprint settings')}
      saveLabel={t('Save')}
      canSave={!scrumProblem(config)}
      save={save}
      onClose={onClose}
      className="md:w-[560px]"
    >
      <ScrumSettingsFields value={config} onChange={setConfig} workspaceId={workspace_id} spaceId={space.id} />
    </FormDialog>
  )
}
