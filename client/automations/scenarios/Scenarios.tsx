import '#client/automations/scenarios/Scenarios.css'
import '#client/automations/trial/Trial.css'
import { useState } from 'react'
import { useText } from '#client/automations/scenarios/copy.ts'
import { type Scenario, useKeptScenarios } from '#client/automations/scenarios/keptScenarios.ts'
import type { ScenariosOfRule } from '#client/automations/scenarios/openScenarios.ts'
import { useScenarioPresets } from '#client/automations/scenarios/useScenarioPresets.ts'
import { AutomationLocationPicker } from '#client/automations/shared/AutomationLocationPicker.tsx'
import { testAutomationRule } from '#client/automations/trial/data.ts'
import { TestResult } from '#client/automations/trial/TestResult.tsx'
import { useDates } from '#client/core/text/useDates.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { RiridaPlay } from '#client/ui/icons/RiridaPlay.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Chip } from '#client/ui/kit/Chip.tsx'
import { Dialog, DialogContent, DialogDescription, DialogHeader, DialogTitle } from '#client/ui/kit/Dialog.tsx'
import { triggerTaskContext } from '#common/automations/catalogue/triggers.ts'
import type { AutomationTestResult } from '#common/automations/trial/functions.ts'

export default function Scenarios({ onClose, ...tried }: ScenariosOfRule & { onClose: () => void }) {
  const { rule, workspaceId } = tried
  const t = useText()
  const { formatDate } = useDates()
  const { cases, runs, keepCase, keepRun } = useKeptScenarios(workspaceId)
  const { presets, names } = useScenarioPresets(tried)
  const takesTask = !!triggerTaskContext(rule.trigger_json.eventType)
  const [chosen, setChosen] = useState<Scenario | undefined>()
  const [result, setResult] = useState<AutomationTestResult>()
  const [isBusy, setIsBusy] = useState(false)
  const [first] = presets
  const scenario = chosen ?? (takesTask || !first ? undefined : { ...first.scenario })
  const isOfRule = ({ rule_id }: { rule_id: string }) => rule_id === rule.id
  const [ownCases, ownRuns] = [cases.filter(isOfRule), runs.filter(isOfRule)]

  function choose(next: Scenario) {
    setChosen(next)
    setResult(undefined)
  }
  async function run(scenario: Scenario) {
    choose(scenario)
    setIsBusy(true)
    const { scope_type, scope_id, run_as_user_email, trigger_json, conditions_json, actions_json } = rule
    const fields = { scope_type, scope_id, run_as_user_email, trigger_json, conditions_json, actions_json }
    const context = presets.find(({ scenario: { preset_id } }) => preset_id === scenario.preset_id)?.context
    const sample = scenario.task_id ? { sample_task_id: scenario.task_id } : { sample_context: context }
    await attempt(
      async () => {
        const { result } = await testAutomationRule({ rule: fields, ...sample })
        setResult(result)
        keepRun(rule, scenario, result)
      },
      { failed: t('Could not run scenario') },
    )
    setIsBusy(false)
  }

  return (
    <Dialog open onOpenChange={isOpen => !isOpen && onClose()}>
      <DialogContent>
        <DialogHeader>
          <DialogTitle>{t('Test “{0}”', rule.name)}</DialogTitle>
          <DialogDescription>{t('See what it would do. Nothing of it happens.')}</DialogDescription>
        </DialogHeader>
        <div className="scenarios">
          {takesTask ? (
            <AutomationLocationPicker
              kind="task"
              label={t('Choose a task')}
              value={scenario?.task_id ?? ''}
              selectedLabel={scenario?.preset_label}
              workspaceId={workspaceId}
              scopeSpaceId={(rule.scope_type === 'SPACE' && rule.scope_id) || undefined}
              scopeListId={(rule.scope_type === 'LIST' && rule.scope_id) || undefined}
              onSelect={({ taskId, task }) =>
                taskId && choose({ preset_id: '', preset_label: task?.title || taskId, task_id: taskId })
              }
            />
          ) : (
            <fieldset aria-label={t('Sample event')} className="flex flex-wrap gap-xs">
              {presets.map(({ scenario: preset }) => (
                <Chip
                  key={preset.preset_id}
                  aria-pressed={preset.preset_id === scenario?.preset_id}
                  onClick={() => choose(preset)}
                >
                  {preset.preset_label}
                </Chip>
              ))}
            </fieldset>
          )}
          <div className="flex flex-wrap gap-sm">
            <Button disabled={!scenario} busy={isBusy} onClick={() => scenario && void run(scenario)}>
              <RiridaPlay size={14} />
              {t('Run scenario')}
            </Button>
            <Button
              variant="secondary"
              disabled={!scenario}
              onClick={() => {
                if (!scenario) return
                keepCase(rule, scenario)
                toast({ title: t('Scenario case saved') })
              }}
            >
              {t('Save scenario')}
            </Button>
          </div>
          {result && <TestResult result={result} names={names} />}
          {ownCases.length > 0 && (
            <section aria-label={t('Saved scenarios')}>
              <h3>{t('Saved scenarios')}</h3>
              <ul>
                {ownCases.map(({ id, preset_id, preset_label, task_id }) => (
                  <li key={id}>
                    <button type="button" onClick={() => void run({ preset_id, preset_label, task_id })}>
                      <RiridaPlay size={14} />
                      <bdi>{preset_label}</bdi>
                    </button>
                  </li>
                ))}
              </ul>
            </section>
          )}
          {ownRuns.length > 0 && (
            <section aria-label={t('Earlier tests')}>
              <h3>{t('Earlier tests')}</h3>
              <ul>
                {ownRuns.map(({ id, created_at, would_execute, result, ...scenario }) => (
                  <li key={id}>
                    <button
                      type="button"
                      onClick={() => {
                        const { preset_id, preset_label, task_id } = scenario
                        choose({ preset_id, preset_label, task_id })
                        setResult(result)
                      }}
                    >
                      <bdi>{scenario.preset_label}</bdi>
                      <small>{would_execute ? t('Would run') : t('Would not run')}</small>
                      <time dateTime={created_at}>
                        {formatDate(created_at, { dateStyle: 'short', timeStyle: 'short' })}
                      </time>
                    </button>
                  </li>
                ))}
              </ul>
            </section>
          )}
        </div>
      </DialogContent>
    </Dialog>
  )
}
