/*
 * Reads the latest runs across rules and hands them to `RunEntries`, along with the map by which
 * an entry can be matched to its rule.
 */
import { useText } from '#client/automations/overview/copy.ts'
import { listAutomationHistory } from '#client/automations/overview/data.ts'
import { RunEntries } from '#client/automations/overview/RunEntries.tsx'
import { useAutomationAnswer } from '#client/automations/overview/useAutomations.ts'
import { AppEmptyState } from '#client/ui/kit/AppEmptyState.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'
import type { AutomationRuleItem } from '#common/automations/overview/functions.ts'

/** What all rules have done last. */
export function HistoryTab({ rules }: { rules: ReadonlyMap<string, AutomationRuleItem> }) {
  const t = useText()
  const { answer, error, reload } = useAutomationAnswer(() => listAutomationHistory({ __fresh: true }))
  // Must come before the check for emptiness: until an answer is there, nobody knows whether
  // anything has run, and `answer.items` could not be read.
  if (!answer) return <UnreadRecords error={(error as Error | undefined) ?? null} reload={reload} />
  if (!answer.items.length)
    return <AppEmptyState title={t('Nothing has run yet')} description={t('What automations do is kept here.')} />
  return <RunEntries entries={answer.items} rules={rules} />
}
