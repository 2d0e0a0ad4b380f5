import { RuleApproval } from '#client/automations/shared/RuleApproval.tsx'
import { useRecord } from '#client/core/data/useRecord.ts'
import { ApprovalSteps } from '#client/forms/workflow/ApprovalSteps.tsx'
import { ResponseViewer } from '#client/forms/workflow/ResponseViewer.tsx'
import type { Slots } from '#client/ui/frame/Slot.tsx'

const textOf = (value: unknown) => (typeof value === 'string' ? value : null)

/** Whatever somebody is asked to approve. What else can be approved adds its kind here. */
export default function InboxApproval({ item, words }: Slots['InboxApproval']) {
  const workspaceId = item.source_workspace_id ?? undefined
  const responseId = textOf(item.metadata?.response_id)
  const id = responseId || item.type === 'DOC_APPROVAL' ? null : textOf(item.metadata?.approval_id)
  const { record: approval } = useRecord('FormApproval', id, { workspaceId })
  const ruleId = textOf(item.metadata?.automation_rule_id)
  if (item.type === 'DOC_APPROVAL') return null // documents have a place of their own for it
  if (responseId) return <ResponseViewer key={responseId} responseId={responseId} missing={words} />
  return (
    <>
      {words}
      {ruleId && workspaceId && <RuleApproval key={ruleId} ruleId={ruleId} workspaceId={workspaceId} />}
      {approval && (
        <div className="px-lg">
          <ApprovalSteps approvals={[approval]} />
        </div>
      )}
    </>
  )
}
