import { useState } from 'react'
import { RuleSteps } from '#client/automations/shared/RuleSteps.tsx'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { useRequest } from '#client/core/requests/useRequest.ts'
import { useActiveWorkspaceId } from '#client/core/session/useActiveWorkspaceId.ts'
import { useText } from '#client/crm/automations/copy.ts'
import { Checkbox } from '#client/ui/kit/Checkbox.tsx'
import { ChoiceField } from '#client/ui/kit/ChoiceField.tsx'
import { FormDialog } from '#client/ui/kit/FormDialog.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import { flattenActions } from '#common/automations/model/conditionGroups.ts'
import type { AutomationAction } from '#common/automations/model/rule.ts'
import type { RequestFamily } from '#common/core/requests.ts'
import type { RequestedRule } from '#common/crm/automations/functions.ts'

interface RequestedRuleDialogProps {
  record_id: string
  /** What the record is called. */
  title: string
  family: RequestFamily
  /** Those that the person can begin for it. */
  read: () => Promise<readonly RequestedRule[]>
  begin: (request: ReturnType<typeof useRequest>, rule: RequestedRule) => Promise<unknown>
  words: { title: string; choice: string; choose: string; save: string }
  onClose: () => void
}

/** From where and to whom a step would write now. */
function Way({ rule, action }: { rule: RequestedRule; action: AutomationAction }) {
  const t = useText()
  const way = rule.ways[flattenActions(rule.actions).indexOf(action)]
  if (!way) return
  const { from, to } = way
  if (!from || !to)
    return (
      <Notice>
        {to
          ? t('You have nothing from which this could leave.')
          : t('The customer can’t be reached by that, or has not agreed to it.')}
      </Notice>
    )
  return (
    <p className="type-caption text-muted">
      <bdi dir="ltr">{from}</bdi> → <bdi>{to.name}</bdi> · <bdi dir="ltr">{to.address}</bdi>
    </p>
  )
}

/** Nobody begins what they have not read: the steps stand there as they will be done, and if they change, the person reads again. */
export function RequestedRuleDialog({
  record_id,
  title,
  family,
  read,
  begin,
  words,
  onClose,
}: RequestedRuleDialogProps) {
  const t = useText()
  const workspaceId = useActiveWorkspaceId()
  const request = useRequest(family, record_id)
  const { answer, error, reload } = useAnswer(read, ({ entity }) => entity === 'AutomationRule')
  const [chosenId, setChosenId] = useState('')
  const [readRevision, setReadRevision] = useState('')
  const rule = answer?.find(({ id }) => id === chosenId)
  const hasRead = !!rule && readRevision === rule.revision
  return (
    <FormDialog
      title={words.title}
      description={<bdi>{title}</bdi>}
      saveLabel={words.save}
      canSave={hasRead}
      request={request}
      save={() => begin(request, rule!)}
      onClose={onClose}
    >
      {!answer && <UnreadRecords error={(error as Error | undefined) ?? null} reload={reload} />}
      {answer && (
        <ChoiceField
          label={words.choice}
          placeholder={words.choose}
          value={chosenId}
          onChange={id => {
            setChosenId(id)
            setReadRevision('')
          }}
          options={answer.map(({ id, name }) => [id, name])}
        />
      )}
      {rule && (
        <>
          <RuleSteps workspaceId={workspaceId} actions={rule.actions} about={action => <Way {...{ rule, action }} />} />
          <Checkbox checked={hasRead} onCheckedChange={isRead => setReadRevision(isRead ? rule.revision : '')}>
            {t('I have read these steps. They are done in my name.')}
          </Checkbox>
        </>
      )}
    </FormDialog>
  )
}
