import { useState } from 'react'
import { useText } from '#client/automations/overview/copy.ts'
import { approveAutomationRule, getAutomationRule, rejectAutomationRule } from '#client/automations/overview/data.ts'
import { useAutomationNames } from '#client/automations/overview/useAutomationNames.ts'
import { useAnswer } from '#client/core/data/useAnswer.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import { describeAutomationRule, describeRuleScope } from '#common/automations/sentences/describeAutomationRule.ts'
import { personIn } from '#common/automations/sentences/nameMaps.ts'
import type { RecordOf } from '#common/core/records.ts'

interface RuleApprovalProps {
  ruleId: string
  workspaceId: string
}

/** A rule that somebody has written, with what it takes to let it run. */
export function RuleApproval({ ruleId, workspaceId }: RuleApprovalProps) {
  const { answer, error, reload, show } = useAnswer(() => getAutomationRule({ rule_id: ruleId, __fresh: true }))
  if (!answer) return <UnreadRecords error={(error as Error | undefined) ?? null} reload={reload} />
  return <Decision rule={answer} workspaceId={workspaceId} onDecided={answer => show({ answer })} reload={reload} />
}

interface DecisionProps {
  rule: RecordOf<'AutomationRule'>
  workspaceId: string
  onDecided: (rule: RecordOf<'AutomationRule'>) => void
  reload: () => void
}

function Decision({ rule, workspaceId, onDecided, reload }: DecisionProps) {
  const t = useText()
  const { language } = useLanguage()
  const [rules] = useState([rule])
  const names = useAutomationNames(workspaceId, rules)
  const [isSending, setSending] = useState(false)
  const { id: rule_id, record_revision: base, approval_status, last_edited_by, run_as_user_email } = rule

  async function decide(call: typeof approveAutomationRule) {
    setSending(true)
    const hasWorked = await attempt(async () => onDecided(await call({ rule_id, base })), {
      failed: t('Could not update approval'),
    })
    setSending(false)
    if (!hasWorked) reload() // somebody may have changed it, or decided
  }
  return (
    <div className="grid gap-md px-lg">
      <p className="type-reading">{describeAutomationRule(rule, language, names)}</p>
      <p className="text-muted">{describeRuleScope(rule, names, language)}</p>
      <p className="text-muted">
        {t(
          'Written by {0}. It would run as {1}, with their rights.',
          personIn(names, last_edited_by),
          personIn(names, run_as_user_email),
        )}
      </p>
      {approval_status === 'PENDING' ? (
        <div className="flex gap-sm">
          <Button variant="outline" disabled={isSending} onClick={() => void decide(rejectAutomationRule)}>
            {t('Reject')}
          </Button>
          <Button busy={isSending} onClick={() => void decide(approveAutomationRule)}>
            {t('Approve')}
          </Button>
        </div>
      ) : (
        <output>{approval_status === 'APPROVED' ? t('Automation approved') : t('Automation rejected')}</output>
      )}
    </div>
  )
}
