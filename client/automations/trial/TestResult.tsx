import { runContextRows } from '#client/automations/runs/runContext.ts'
import { UnseenField } from '#client/automations/shared/UnseenField.tsx'
import { useText } from '#client/automations/trial/copy.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { RiridaMinus } from '#client/ui/icons/RiridaMinus.ts'
import { CheckGlyph } from '#client/ui/kit/glyphs.tsx'
import { Notice } from '#client/ui/kit/Notice.tsx'
import { describeAutomationAction } from '#common/automations/sentences/describeAutomationAction.ts'
import type { AutomationNameMaps } from '#common/automations/sentences/nameMaps.ts'
import type { AutomationTestResult } from '#common/automations/trial/functions.ts'

interface TestResultProps {
  result: AutomationTestResult
  names: AutomationNameMaps
}

/** What a rule would have done, and about what. */
export function TestResult({ result, names }: TestResultProps) {
  const t = useText()
  const { language } = useLanguage()
  const { wouldExecute, reasons, unseen, sampleContext, actionResults } = result
  // A task is known by its name above.
  const rows = sampleContext.task_id
    ? []
    : runContextRows({ trigger_json: { eventType: '', filtersJson: {}, context_json: sampleContext } }, names, language)
  return (
    <div className="trial-verdict">
      {wouldExecute ? <CheckGlyph className="text-success" /> : <RiridaMinus size={14} />}
      <b>{wouldExecute ? t('Would run') : t('Would not run')}</b>
      {reasons.map(reason => (
        <p key={reason.en}>{reason[language]}</p>
      ))}
      {unseen && (
        <p>
          <UnseenField {...unseen} names={names} />
        </p>
      )}
      {actionResults.length > 0 && (
        <ol className="trial-steps">
          {actionResults.map((action, at) => (
            <li key={at}>
              {describeAutomationAction(action, language, undefined, names)}
              {action.problem && <Notice tone="warning">{action.problem[language]}</Notice>}
            </li>
          ))}
        </ol>
      )}
      <dl className="trial-details">
        {rows.map(({ key, label, value }) => (
          <div key={key}>
            <dt>{label}</dt>
            <dd dir="auto">{value}</dd>
          </div>
        ))}
      </dl>
    </div>
  )
}
