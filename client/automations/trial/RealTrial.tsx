import './Trial.css'
import type { ReactNode } from 'react'
import { UnknownVariables } from '#client/automations/shared/UnknownVariables.tsx'
import { useText } from '#client/automations/trial/copy.ts'
import { TestResult } from '#client/automations/trial/TestResult.tsx'
import { type Sample, useRuleTest } from '#client/automations/trial/useRuleTest.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import type { AutomationNameMaps } from '#common/automations/sentences/nameMaps.ts'
import type { TriedRule } from '#common/automations/trial/functions.ts'

export interface RealTrialProps {
  rule: TriedRule
  names: AutomationNameMaps
  isReady: boolean
  title: string
  isOpen?: boolean
  /** Missing until somebody has chosen something. */
  sample?: Sample
  /** Where they choose it. */
  children: ReactNode
}

/** Tries a rule with something that there is. It stays as it is. */
export function RealTrial({ rule, names, isReady, title, isOpen, sample, children }: RealTrialProps) {
  const t = useText()
  const { result, error, isBusy, test } = useRuleTest(rule, sample ?? {})
  return (
    <details className="trial-task" open={isOpen}>
      <summary>{title}</summary>
      <div className="flex items-end gap-sm">
        {children}
        <Button
          type="button"
          variant="outline"
          disabled={!isReady || !sample}
          busy={isBusy}
          onClick={() => void test()}
        >
          {t('Test')}
        </Button>
      </div>
      {error && <p role="alert">{error}</p>}
      {result && <UnknownVariables event={rule.trigger_json.eventType} actions={rule.actions_json} />}
      {result && <TestResult result={result} names={names} />}
    </details>
  )
}
