import type { useText } from '#client/automations/scenarios/copy.ts'
import { sampleEvents } from '#client/automations/trial/sampleEvents.ts'
import { isTaskTrigger } from '#common/automations/catalogue/triggers.ts'
import type { EventContext } from '#common/automations/model/event.ts'
import type { Language } from '#common/core/text/language.ts'

export interface ScenarioPreset {
  id: string
  label: string
  /** What it tries, or what happens in it. */
  description: string
  /** What the event carries besides where it happens, and to whom. None where a task is chosen instead. */
  sample?: EventContext
}

/** What a rule can be tried on. What people keep names these by their ids. */
export function scenarioPresets(
  eventType: string,
  t: ReturnType<typeof useText>,
  language: Language,
): ScenarioPreset[] {
  if (isTaskTrigger(eventType))
    return [
      { id: 'task-happy', label: t('Happy path'), description: t('Run this rule against a sample task you choose.') },
      {
        id: 'task-regression',
        label: t('Regression check'),
        description: t('Use another real task to make sure the rule still behaves correctly.'),
      },
    ]
  const samples = sampleEvents(eventType, language)
  if (samples.length)
    return samples.map(({ id, label, context }) => ({ id, label, description: context.description, sample: context }))
  return [
    {
      id: 'default',
      label: t('Default scenario'),
      description: t('Run the rule against a realistic sample payload.'),
    },
  ]
}
