import { useState } from 'react'
import { nameMapsOf } from '#client/automations/editor/ruleDraft.ts'
import type { RuleEditing } from '#client/automations/editor/RuleEditingContext.ts'
import { useText } from '#client/automations/trial/copy.ts'
import { SampleContextEditor } from '#client/automations/trial/SampleContextEditor.tsx'
import { sampleContextPresets, sampleEventContext } from '#client/automations/trial/sampleEvents.ts'
import { TestResult } from '#client/automations/trial/TestResult.tsx'
import { TrialHead } from '#client/automations/trial/TrialHead.tsx'
import { useRuleTest } from '#client/automations/trial/useRuleTest.ts'
import { useAuth } from '#client/core/session/useAuth.ts'
import { RiridaPlay } from '#client/ui/icons/RiridaPlay.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Chip } from '#client/ui/kit/Chip.tsx'
import { personName } from '#client/ui/people/personProfile.ts'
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
  const { choices } = editing
  /** What the person has said about it. The rest follows the rule. */
  const [said, setSaid] = useState<EventContext>({})
  const context = { ...sampleEventContext(rule, choices.workspaceId, user?.email), ...said }
  const { result, error, isBusy, test } = useRuleTest(rule, { sample_context: context })
  const { eventType } = rule.trigger_json
  const options = { channels: choices.channelOptions, forms: choices.formOptions, roles: choices.roleOptions }
  const people = choices.members.map(member => ({ value: member.email, label: personName(member) }))
  const presets = sampleContextPresets(eventType, { ...options, people }, t)
  return (
    <>
      <TrialHead title={t('Sample event')} onReset={Object.keys(said).length ? () => setSaid({}) : undefined}>
        {t('Say what has happened, and see what the rule would do.')}
      </TrialHead>
      <div className="trial-event">
        {presets.length > 0 && (
          <div className="flex flex-wrap gap-xs">
            {presets.map(({ label, patch }) => (
              <Chip key={label} aria-pressed={said.title === patch.title} onClick={() => setSaid(patch)}>
                {label}
              </Chip>
            ))}
          </div>
        )}
        <SampleContextEditor
          eventType={eventType}
          context={context}
          onChange={patch => setSaid({ ...said, ...patch })}
          options={options}
          members={choices.members}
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
