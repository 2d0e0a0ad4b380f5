import '#client/automations/scenarios/Scenarios.css'
import '#client/automations/trial/Trial.css'
import { useState } from 'react'
import { useText } from '#client/automations/scenarios/copy.ts'
import { type Scenario, useKeptScenarios } from '#client/automations/scenarios/keptScenarios.ts'
import type { ScenariosOfRule } from '#client/automations/scenarios/openScenarios.ts'
import { useScenarioPresets } from '#client/automations/scenarios/useScenarioPresets.ts'
import { AutomationLocationPicker } from '#client/automations/shared/AutomationLocationPicker.tsx'
import { testAutomationRule } from '#client/automations/trial/data.ts'
import { RecordTrial } from '#client/automations/trial/RecordTrial.tsx'
import { TestResult } from '#client/automations/trial/TestResult.tsx'
import { useDates } from '#client/core/text/useDates.ts'
import { attempt } from '#client/ui/feedback/attempt.ts'
import { toast } from '#client/ui/feedback/toast.ts'
import { RiridaPlay } from '#client/ui/icons/RiridaPlay.ts'
import { Button } from '#client/ui/kit/Button.tsx'
import { Chip } from '#client/ui/kit/Chip.tsx'
import { Dialog, DialogContent, DialogDescription, DialogHeader, DialogTitle } from '#client/ui/kit/Dialog.tsx'
import { isCrmEvent } from '#common/automations/catalogue/events.ts'
import { triggerTaskContext } from '#common/automations/catalogue/triggers.ts'
import type { AutomationTestResult, TriedRule } from '#common/automations/trial/functions.ts'
import { joinFacts } from '#common/core/text/joinFacts.ts'

export default function Scenarios({ onClose, ...tried }: ScenariosOfRule & { onClose: () => void }) {
  const { rule, names } = tried
  const t = useText()
  return (
    <Dialog open onOpenChange={isOpen => !isOpen && onClose()}>
      <DialogContent>
        <DialogHeader>
          <DialogTitle>{t('Test “{0}”', rule.name)}</DialogTitle>
          <DialogDescription>{t('See what it would do. Nothing of it happens.')}</DialogDescription>
        </DialogHeader>
        {isCrmEvent(rule.event) ? (
          <RecordTrial rule={triedOf(rule)} names={names} isReady isOpen />
        ) : (
          <ScenarioTrial {...tried} />
        )}
      </DialogContent>
    </Dialog>
  )
}

const triedOf = (rule: ScenariosOfRule['rule']): TriedRule => {
  const { scope_type, scope_id, run_as_user_email, trigger_json, conditions_json, actions_json } = rule
  return { scope_type, scope_id, run_as_user_email, trigger_json, conditions_json, actions_json }
}

/** Tries it on what could happen, or with a task that there is. */
function ScenarioTrial(tried: ScenariosOfRule) {
  const { rule, workspaceId } = tried
  const t = useText()
  const { formatDate } = useDates()
  const { cases, runs, keepCase, keepRun } = useKeptScenarios(workspaceId)
  const { presets, names } = useScenarioPresets(tried)
  const takesTask = !!triggerTaskContext(rule.trigger_json.eventType)
  const [presetId, setPresetId] = useState('')
  const [task, setTask] = useState({ task_id: '', task_title: '' })
  const [result, setResult] = useState<AutomationTestResult>()
  const [isBusy, setIsBusy] = useState(false)
  // What was kept may be of another event, if the rule has changed since.
  const presetOf = (id: string) => presets.find(preset => preset.id === id) ?? presets[0]!
  const preset = presetOf(presetId)
  const scenario: Scenario = { preset_id: preset.id, preset_label: preset.label, ...task }
  const isOfRule = ({ rule_id }: { rule_id: string }) => rule_id === rule.id
  const [ownCases, ownRuns] = [cases.filter(isOfRule), runs.filter(isOfRule)]

  function choose({ preset_id, task_id, task_title }: Scenario, result?: AutomationTestResult) {
    setPresetId(preset_id)
    setTask({ task_id, task_title })
    setResult(result)
  }
  async function run(scenario: Scenario) {
    choose(scenario)
    setIsBusy(true)
    const sample = takesTask
      ? { sample_task_id: scenario.task_id || null }
      : { sample_context: presetOf(scenario.preset_id).context }
    await attempt(
      async () => {
        const { result } = await testAutomationRule({ rule: triedOf(rule), ...sample })
        setResult(result)
        keepRun(rule, scenario, result)
      },
      {
        done: {
          title: t('Scenario completed'),
          description: t('Tested “{0}” with {1}.', rule.name, scenario.preset_label),
        },
        failed: t('Could not run scenario'),
      },
    )
    setIsBusy(false)
  }

  return (
    <div className="scenarios">
      <fieldset aria-label={t('Scenario')} className="flex flex-wrap gap-xs">
        {presets.map(({ id, label }) => (
          <Chip
            key={id}
            aria-pressed={id === preset.id}
            onClick={() => choose({ ...scenario, preset_id: id, preset_label: label })}
          >
            {label}
          </Chip>
        ))}
      </fieldset>
      <p className="type-caption text-muted">{preset.description}</p>
      {takesTask && (
        <AutomationLocationPicker
          kind="task"
          label={t('Choose a task')}
          value={task.task_id}
          selectedLabel={task.task_title}
          workspaceId={workspaceId}
          scopeSpaceId={(rule.scope_type === 'SPACE' && rule.scope_id) || undefined}
          scopeListId={(rule.scope_type === 'LIST' && rule.scope_id) || undefined}
          onSelect={({ taskId, task }) =>
            taskId && choose({ ...scenario, task_id: taskId, task_title: task?.title || taskId })
          }
        />
      )}
      <div className="flex flex-wrap gap-sm">
        <Button busy={isBusy} onClick={() => void run(scenario)}>
          <RiridaPlay size={14} />
          {t('Run scenario')}
        </Button>
        <Button
          variant="secondary"
          onClick={() => {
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
            {ownCases.map(({ id, preset_id, preset_label, task_id, task_title }) => (
              <li key={id}>
                <button type="button" onClick={() => void run({ preset_id, preset_label, task_id, task_title })}>
                  <RiridaPlay size={14} />
                  <ScenarioName preset_label={preset_label} task_title={task_title} />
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
                <button type="button" onClick={() => choose(scenario, result)}>
                  <ScenarioName {...scenario} />
                  <small>{would_execute ? t('Would run') : t('Would not run')}</small>
                  <time dateTime={created_at}>
                    {formatDate(created_at, { dateStyle: 'medium', timeStyle: 'short' })}
                  </time>
                </button>
              </li>
            ))}
          </ul>
        </section>
      )}
    </div>
  )
}

const ScenarioName = ({ preset_label, task_title }: Pick<Scenario, 'preset_label' | 'task_title'>) => (
  <bdi>{joinFacts([preset_label, task_title])}</bdi>
)
