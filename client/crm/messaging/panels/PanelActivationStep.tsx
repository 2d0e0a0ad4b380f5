/*
 * Takes a verified account through its last step, where sender lines are chosen and the panel is
 * enabled in one save. The choice lives here until it is sent, so closing the dialog leaves the
 * panel as it was. An account without lines gets a notice in place of the choice.
 */
import { useState } from 'react'
import { useRequest } from '#client/core/requests/useRequest.ts'
import { useText } from '#client/crm/messaging/panels/copy.ts'
import { savePanel } from '#client/crm/messaging/panels/data.ts'
import { LineChoice } from '#client/crm/messaging/panels/LineChoice.tsx'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import type { RecordOf } from '#common/core/records.ts'

interface PanelActivationStepProps {
  panel: RecordOf<'SmsPanel'>
  onClose: () => void
}

/** Asks from which lines of an account the workspace writes, and switches it on. */
export function PanelActivationStep({ panel, onClose }: PanelActivationStepProps) {
  const t = useText()
  const { id, record_revision: revision, name, accountName, senderLines, allowedSenderLines } = panel
  // An earlier choice is kept, and a sole line is ticked in advance. With nothing allowed yet, one
  // line A starts as [A], while A and B start empty and have to be chosen. Saving needs at least
  // one line.
  const first = allowedSenderLines.length || senderLines.length !== 1 ? allowedSenderLines : senderLines
  // The starting value counts for the first render alone, so a panel that changes while the dialog
  // is open does not overwrite what was ticked.
  const [lines, setLines] = useState(first)
  // Tied to the panel's id, and shared by the dialog and the save. What is sent includes the
  // revision of the panel as it is shown here.
  const request = useRequest('CRM_CONFIGURATION', id)
  return (
    <FormDialog
      title={t('Account verified')}
      description={<bdi dir="ltr">{accountName}</bdi>}
      saveLabel={t('Finish connection')}
      closeLabel={t('Finish later')}
      canSave={lines.length > 0}
      request={request}
      save={() => request.send(savePanel, { id, revision, enabled: true, allowedSenderLines: lines }, name)}
      onClose={onClose}
    >
      {senderLines.length ? (
        <>
          <LineChoice
            title={t('Choose the sender lines this workspace can use')}
            lines={senderLines}
            value={lines}
            onChange={setLines}
          />
          <p className="text-muted">
            {t(
              'Finish to enable sending from the selected lines. Receiving is set up separately; no message is sent now.',
            )}
          </p>
        </>
      ) : (
        <Notice>
          {t(
            'Your account is connected, but it returned no sender lines. Add or activate a line in your provider account, then check again.',
          )}
        </Notice>
      )}
    </FormDialog>
  )
}
