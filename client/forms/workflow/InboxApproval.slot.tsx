import { RuleApproval } from '#client/automations/shared/RuleApproval.tsx'
import { useRecord } from '#client/core/data/useRecord.ts'
import { ApprovalSteps } from '#client/forms/workflow/ApprovalSteps.tsx'
import { useText } from '#client/forms/workflow/copy.ts'
import { ResponseViewer } from '#client/forms/workflow/ResponseViewer.tsx'
import { taskAddress } from '#client/tasks/shared/openTask.ts'
import type { Slots } from '#client/ui/frame/Slot.tsx'
import { useOpenPlace } from '#client/ui/frame/useOpenPlace.ts'
import { Button } from '#client/ui/kit/Button.tsx'

const textOf = (value: unknown) => (typeof value === 'string' ? value : null)

/** Whatever somebody is asked to approve. What else can be approved adds its kind here. */
export default function InboxApproval({ item, words }: Slots['InboxApproval']) {
  const workspaceId = item.source_workspace_id ?? undefined
  const responseId = textOf(item.metadata?.response_id)
  const id = responseId || item.type === 'DOC_APPROVAL' ? null : textOf(item.metadata?.approval_id)
  const { record: approval } = useRecord('FormApproval', id, { workspaceId })
  const { record: task } = useRecord('Task', approval?.task_id ?? null, { workspaceId })
  const t = useText()
  const openPlace = useOpenPlace()
  const ruleId = textOf(item.metadata?.automation_rule_id)
  if (item.type === 'DOC_APPROVAL') return null // documents have a place of their own for it
  if (responseId) return <ResponseViewer key={responseId} responseId={responseId} missing={words} />
  return (
    <>
      {words}
      {ruleId && workspaceId && <RuleApproval key={ruleId} ruleId={ruleId} workspaceId={workspaceId} />}
      {approval && (
        <div className="grid justify-items-start gap-md px-lg">
          {task && (
            <Button
              variant="secondary"
              onClick={() => void openPlace(taskAddress(task.id), { workspace: workspaceId })}
            >
              {t('Open task')}
            </Button>
          )}
          <ApprovalSteps approvals={[approval]} />
        </div>
      )}
    </>
  )
}
