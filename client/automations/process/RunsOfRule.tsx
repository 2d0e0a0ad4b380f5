import '#client/automations/overview/Overview.css'
import { useMemo } from 'react'
import { Navigate, useSearchParams } from 'react-router'
import { useAutomationsPage } from '#client/automations/overview/AutomationsContext.ts'
import { RuleActions } from '#client/automations/overview/RuleActions.tsx'
import { useAutomations } from '#client/automations/overview/useAutomations.ts'
import { useText } from '#client/automations/process/copy.ts'
import { RulesHere } from '#client/automations/process/RulesHere.tsx'
import RuleRuns from '#client/automations/runs/RuleRuns.tsx'
import { useWorkspaceAccess } from '#client/core/access/useWorkspaceAccess.ts'
import { createPageUrl } from '#client/core/navigation/createPageUrl.ts'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { Button } from '#client/ui/kit/Button.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import { canOpenTaskAutomation } from '#common/access/workspaceAccess.ts'
import type { AutomationRuleItem } from '#common/automations/overview/functions.ts'

interface RunsOfRuleProps {
  workspaceId: string
  ruleId: string
  runId?: string
}

/** What has become of a rule or a process, for whoever looks after it. */
export default function RunsOfRule({ workspaceId, ruleId, runId }: RunsOfRuleProps) {
  const t = useText()
  const access = useWorkspaceAccess()
  const [, setSearch] = useSearchParams()
  const { answer, error, reload } = useAutomations()
  const rules = useMemo(() => answer?.items.filter(({ id }) => id === ruleId) ?? [], [answer, ruleId])
  const [rule] = rules
  if (!answer) return <UnreadRecords error={(error as Error | undefined) ?? null} reload={reload} />
  if (!rule)
    return (
      <AppEmptyState
        title={t('This automation is not here any more')}
        description={t('Somebody has deleted it, or looks after it in your place.')}
        action={<Button onClick={() => setSearch({ tab: 'process' })}>{t('All processes')}</Button>}
      />
    )
  // Whoever may open all automations looks after it there.
  if (!rule.process_form_id && canOpenTaskAutomation(access))
    return <Navigate replace to={createPageUrl('Automations', { rule: ruleId, run: runId })} />
  return (
    <RulesHere workspaceId={workspaceId} rules={rules} answer={answer} reload={reload}>
      <Runs rule={rule} runId={runId} />
    </RulesHere>
  )
}

function Runs({ rule, runId }: { rule: AutomationRuleItem; runId?: string }) {
  const { names, openRuns } = useAutomationsPage()
  const [, setSearch] = useSearchParams()
  const isProcess = !!rule.process_form_id
  return (
    <RuleRuns
      rule={rule}
      names={names}
      runId={runId}
      onRun={run => openRuns(rule, run)}
      onBack={() => setSearch({ tab: 'process', ...(isProcess && { process: rule.id }) })}
      actions={!isProcess && <RuleActions rule={rule} />}
    />
  )
}
