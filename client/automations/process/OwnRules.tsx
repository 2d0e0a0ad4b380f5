import '#client/automations/overview/Overview.css'
import { useMemo } from 'react'
import { RuleRow } from '#client/automations/overview/RuleRow.tsx'
import { useAutomations } from '#client/automations/overview/useAutomations.ts'
import { useText } from '#client/automations/process/copy.ts'
import { RulesHere } from '#client/automations/process/RulesHere.tsx'
import { openRuleEditor } from '#client/automations/shared/openRuleEditor.ts'
import { RiridaPlus } from '#client/ui/icons/RiridaPlus.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { UnreadRecords } from '#client/ui/loaders/UnreadRecords.tsx'

/** The automations of whoever may not open those of all: theirs run in their own name. */
export default function OwnRules({ workspaceId }: { workspaceId: string }) {
  const t = useText()
  const { answer, error, reload } = useAutomations()
  const rules = useMemo(() => answer?.items.filter(({ process_form_id }) => !process_form_id) ?? [], [answer])
  return (
    <section className="process-rules automation-panel">
      <div className="process-title">
        <h2>{t('Your automations')}</h2>
        <Button
          variant="secondary"
          disabled={!answer}
          onClick={() => openRuleEditor({ workspaceId, governance: answer?.governance, onSave: () => reload() })}
        >
          <RiridaPlus size={16} />
          {t('New automation')}
        </Button>
      </div>
      {!answer && <UnreadRecords error={(error as Error | undefined) ?? null} reload={reload} />}
      {answer && !rules.length && (
        <p className="process-hint">
          {t('Let work that repeats do itself. Yours run with your rights, once somebody has approved them.')}
        </p>
      )}
      {answer && rules.length > 0 && (
        <RulesHere workspaceId={workspaceId} rules={rules} answer={answer} reload={reload}>
          <ul className="automation-rules">
            {rules.map(rule => (
              <RuleRow key={rule.id} rule={rule} />
            ))}
          </ul>
        </RulesHere>
      )}
    </section>
  )
}
