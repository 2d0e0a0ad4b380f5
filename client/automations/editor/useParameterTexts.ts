import { useText } from '#client/automations/editor/copy.ts'
import { useLanguage } from '#client/core/text/useLanguage.ts'
import type { Parameter, ParameterKind } from '#common/automations/catalogue/featureRules.ts'
import { sayWords } from '#common/core/text/words.ts'

/** What people read of the parameters of a step. */
export function useParameterTexts() {
  const t = useText()
  const { language } = useLanguage()
  /** What says by itself what it is. */
  const kinds: { [Kind in ParameterKind]?: string } = {
    address: t('Address'),
    channel: t('Choose a channel'),
    day: t('Choose a date'),
    doc: t('Choose a document'),
    field: t('Custom field'),
    form: t('Choose a form'),
    list: t('Choose a list'),
    people: t('Choose people'),
    peopleLines: t('Choose people'),
    person: t('Choose person'),
    priority: t('Priority'),
    space: t('Choose a space'),
    status: t('Choose status'),
    tag: t('Tag'),
    task: t('Choose a task'),
    taskType: t('Task type'),
    template: t('Template'),
    value: t('Value'),
  }
  /** Texts and numbers that many steps have. */
  const names: Readonly<Record<string, string>> = {
    days: t('Days'),
    description: t('Description'),
    hours: t('Hours'),
    message: t('Message'),
    minutes: t('Minutes'),
    progress: t('Progress'),
    tagsText: t('Tags'),
    title: t('Title'),
  }
  const units: Readonly<Record<string, string>> = {
    days: t('days'),
    hours: t('hours'),
    minutes: t('minutes'),
    progress: t('%'),
  }
  return {
    labelOf: (parameter: string, { kind, name }: Parameter) =>
      (name ? sayWords(name, language) : kinds[kind]) ?? names[parameter] ?? parameter,
    optionsOf: ({ choices = {} }: Parameter) =>
      Object.entries(choices).map(([value, words]) => ({ value, label: sayWords(words, language) })),
    unitOf: (parameter: string) => units[parameter],
  }
}
