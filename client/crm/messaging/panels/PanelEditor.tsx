/*
 * Edits a connected panel: its name, its permitted lines, whether it sends, and its owner and
 * team. The form works on a copy of those fields, and savePanel receives the whole copy along with
 * the panel's id and revision. Lines and sending depend on each other, since a panel cannot be
 * saved as enabled without a line. Credentials are not edited here; the last button leaves for the
 * connection wizard.
 */
import { useState } from 'react'
import { useRequest } from '#client/core/requests/useRequest.ts'
import { useText } from '#client/crm/messaging/panels/copy.ts'
import { savePanel } from '#client/crm/messaging/panels/data.ts'
import { LineChoice } from '#client/crm/messaging/panels/LineChoice.tsx'
import { openPanelConnection } from '#client/crm/messaging/panels/openPanels.ts'
import { OwnerFields } from '#client/crm/records/shared/people/PeopleFields.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { FormField } from '#client/ui/kit/FormField.tsx'
import { Input } from '#client/ui/kit/Input.tsx'
import type { RecordOf } from '#common/core/records.ts'

interface PanelEditorProps {
  panel: RecordOf<'SmsPanel'>
  onClose: () => void
}

/** From which lines the workspace writes, and who sorts what comes in. */
export default function PanelEditor({ panel, onClose }: PanelEditorProps) {
  const t = useText()
  const { id, record_revision: revision, name, enabled, allowedSenderLines, owner_email, team_id } = panel
  // Taken from the panel once, on the first render. Later edits touch only this copy until it is
  // saved.
  const [fields, setFields] = useState({ name, enabled, allowedSenderLines, owner_email, team_id })
  // Merges into the fields of the current render, so a second call within one event would undo the
  // first. Changes that belong together go into one call, as the line choice does with
  // allowedSenderLines and enabled.
  const replace = (change: Partial<typeof fields>) => setFields({ ...fields, ...change })
  const request = useRequest('CRM_CONFIGURATION', id)
  // Saving needs a name that is more than blanks, and at least one line if sending is on. Taking
  // away the last line also switches sending off: from ['3000'] to [] gives enabled = true &&
  // false, so the form can still be saved. Choosing a line again does not switch sending back on;
  // the checkbox has to be ticked anew.
  return (
    <FormDialog
      title={t('Configure “{0}”', name)}
      saveLabel={t('Save')}
      canSave={!!fields.name.trim() && (!fields.enabled || fields.allowedSenderLines.length > 0)}
      request={request}
      save={() => request.send(savePanel, { id, revision, ...fields }, fields.name)}
      onClose={onClose}
    >
      <FormField label={t('Panel name')}>
        <Input
          dir="auto"
          maxLength={160}
          value={fields.name}
          onChange={event => replace({ name: event.target.value })}
        />
      </FormField>
      <LineChoice
        title={t('Choose the sender lines this workspace can use')}
        lines={panel.senderLines}
        value={fields.allowedSenderLines}
        onChange={lines => replace({ allowedSenderLines: lines, enabled: fields.enabled && lines.length > 0 })}
      />
      <Checkbox
        checked={fields.enabled}
        disabled={!fields.allowedSenderLines.length}
        onCheckedChange={isOn => replace({ enabled: isOn })}
      >
        {t('Write to customers from these lines')}
      </Checkbox>
      <OwnerFields saved={owner_email} value={fields} onChange={replace} />
      <p className="text-muted">{t('The owner and the team sort what comes in.')}</p>
      <Button
        type="button"
        variant="outline"
        size="sm"
        className="self-start"
        onClick={() => {
          // Unsaved edits are not sent on this way out. isRenewed makes the wizard begin with the
          // credentials, where a panel alone would take it straight to the lines.
          onClose()
          openPanelConnection({ panel, isRenewed: true })
        }}
      >
        {t('Replace credentials')}
      </Button>
    </FormDialog>
  )
}
