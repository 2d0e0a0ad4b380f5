import { useState } from 'react'
import { nameMapsOf } from '#client/automations/editor/ruleDraft.ts'
import type { RuleEditing } from '#client/automations/editor/RuleEditingContext.ts'
import { useText } from '#client/automations/trial/copy.ts'
import { SampleContextEditor } from '#client/automations/trial/SampleContextEditor.tsx'
import { sampleEventContext, sampleEvents } from '#client/automations/trial/sampleEvents.ts'
import { TestResult } from '#client/automations/trial/TestResult.tsx'
import { TrialHead } from '#client/automations/trial/TrialHead.tsx'
import { useRuleTest } from '#client/automations/trial/useRuleTest.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import { RiridaPlay } from '#client/ui/icons/RiridaPlay.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Chip } from '#client/ui/kit/Chip.tsx'
import type { EventContext } from '#common/automations/model/event.ts'
import type { TriedRule } from '#common/automations/trial/functions.ts'

interface SampleEventTrialProps {
  rule: TriedRule
  editing: RuleEditing
  isReady: boolean
}

/** Tries a rule on an event that nobody has caused. */
export function SampleEventTrial({ rule, editing, isReady }: SampleEventTrialProps) {
  const t = useText()
  const { user } = useAuth()
  const { language } = useLanguage()
  const { choices, optionsByKind } = editing
  const first = (kind: 'channel' | 'form' | 'role') => String(optionsByKind[kind]?.[0]?.value ?? '')
  const usual = { channel: first('channel'), form: first('form'), role: first('role') }
  /** What the person has said about it. The rest follows the rule. */
  const [said, setSaid] = useState<EventContext>({})
  const context = {
    ...sampleEventContext(rule, { workspaceId: choices.workspaceId, email: user?.email, language, usual }),
    ...said,
  }
  const { result, error, isBusy, test } = useRuleTest(rule, { sample_context: context })
  const presets = sampleEvents(rule.trigger_json.eventType, language)
  return (
    <>
      <TrialHead title={t('Sample event')} onReset={Object.keys(said).length ? () => setSaid({}) : undefined}>
        {t('Say what has happened, and see what the rule would do.')}
      </TrialHead>
      <div className="trial-event">
        {presets.length > 0 && (
          <div className="flex flex-wrap gap-xs">
            {presets.map(({ id, label, context }) => (
              <Chip key={id} aria-pressed={said.title === context.title} onClick={() => setSaid(context)}>
                {label}
              </Chip>
            ))}
          </div>
        )}
        <SampleContextEditor
          rule={rule}
          context={context}
          onChange={patch => setSaid({ ...said, ...patch })}
          editing={editing}
        />
        {result && <TestResult result={result} names={nameMapsOf(editing.choices)} />}
      </div>
      <footer className="trial-foot">
        <output>
          {error ?? (result ? t('No actions were executed.') : isReady ? '' : t('Fill in the blank first.'))}
        </output>
        <Button type="button" variant="outline" disabled={!isReady} busy={isBusy} onClick={() => void test()}>
          <RiridaPlay size={14} />
          {t('Test the rule')}
        </Button>
      </footer>
    </>
  )
}
