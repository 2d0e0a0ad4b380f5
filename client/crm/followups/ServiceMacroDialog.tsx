import { useState } from 'react'
import { RuleSteps } from '#client/automations/shared/RuleSteps.tsx'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { useRequest } from '#client/core/requests/useRequest.ts'
import { useActiveWorkspaceId } from '#client/core/session/useActiveWorkspaceId.ts'
import { useText } from '#client/crm/followups/copy.ts'
import { applyServiceMacro, listServiceMacros } from '#client/crm/followups/data.ts'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'

interface ServiceMacroDialogProps {
  record_id: string
  /** What the ticket is called. */
  title: string
  onClose: () => void
}

/** Nobody applies what they have not read: the steps stand there as they will be done, and if they change, the person reads again. */
export default function ServiceMacroDialog({ record_id, title, onClose }: ServiceMacroDialogProps) {
  const t = useText()
  const workspaceId = useActiveWorkspaceId()
  const request = useRequest('MACRO_RUN', record_id)
  const { answer, error, reload } = useAnswer(
    () => listServiceMacros({ record_id, __fresh: true }),
    ({ entity }) => entity === 'AutomationRule',
  )
  const [chosenId, setChosenId] = useState('')
  const [readRevision, setReadRevision] = useState('')
  const macro = answer?.macros.find(({ id }) => id === chosenId)
  const hasRead = !!macro && readRevision === macro.revision

  const save = () =>
    request.send(applyServiceMacro, { record_id, macro_id: macro!.id, revision: macro!.revision }, macro!.name)
  return (
    <FormDialog
      title={t('Service macros')}
      description={<bdi>{title}</bdi>}
      saveLabel={t('Apply reviewed macro')}
      canSave={hasRead}
      request={request}
      save={save}
      onClose={onClose}
    >
      {!answer && <UnreadRecords error={(error as Error | undefined) ?? null} reload={reload} />}
      {answer && (
        <ChoiceField
          label={t('Service macro')}
          placeholder={t('Choose an enabled macro')}
          value={chosenId}
          onChange={id => {
            setChosenId(id)
            setReadRevision('')
          }}
          options={answer.macros.map(({ id, name }) => [id, name])}
        />
      )}
      {macro && (
        <>
          <RuleSteps workspaceId={workspaceId} actions={macro.actions} />
          <Checkbox checked={hasRead} onCheckedChange={isRead => setReadRevision(isRead ? macro.revision : '')}>
            {t('I have read these steps. They are done in my name.')}
          </Checkbox>
        </>
      )}
    </FormDialog>
  )
}
