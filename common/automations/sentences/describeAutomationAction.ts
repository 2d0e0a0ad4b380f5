import { type ActionParams, parametersOf, stepOf } from '#common/automations/catalogue/actions.ts'
import type { ParameterKind, RuleStep, StepWriter } from '#common/automations/catalogue/featureRules.ts'
import { automationTokenLabel } from '#common/automations/catalogue/labels.ts'
import type { AutomationAction, TaskContext } from '#common/automations/model/rule.ts'
import { textIn } from '#common/automations/sentences/copy.ts'
import { conditionClause } from '#common/automations/sentences/describeAutomationCondition.ts'
import { joinAutomationWords } from '#common/automations/sentences/joinAutomationWords.ts'
import type { AutomationNameMaps } from '#common/automations/sentences/nameMaps.ts'
import { nameToday, valueName } from '#common/automations/sentences/valueNames.ts'
import type { Value } from '#common/core/text/createText.ts'
import type { Language } from '#common/core/text/language.ts'
import { sayWords, type Words } from '#common/core/text/words.ts'

const linesOf = (text: unknown) =>
  typeof text === 'string'
    ? text
        .split('\n')
        .map(line => line.trim())
        .filter(Boolean)
    : []

const mostLetters = 60
/** What people have written, as far as it fits into a sentence. */
function excerptOf(text: unknown) {
  const words = typeof text === 'string' ? text.replace(/\s+/g, ' ').trim() : ''
  return words.length > mostLetters ? `${words.slice(0, mostLetters).trimEnd()}…` : words
}

/** Where a step keeps what an id or address in it is called. */
const labelOf: { [Kind in ParameterKind]?: string } = {
  person: 'emailLabel',
  channel: 'channelName',
  form: 'formLabel',
  list: 'listName',
  space: 'spaceName',
  value: 'valueLabel',
}

function openWriter(
  { type, params }: AutomationAction,
  language: Language,
  task: TaskContext | undefined,
  names: AutomationNameMaps,
): StepWriter & { isText: (parameter: string) => boolean; slotValue: (parameter: string) => Value } {
  const t = textIn(language)
  const kinds = new Map(parametersOf(type).map(([name, { kind }]) => [name, kind]))
  const excerpt = (parameter: string) => excerptOf(params[parameter])
  const join = (parts: readonly string[]) => joinAutomationWords(parts, language)
  /** What stands there while nobody has chosen anything. */
  const blanks: { [Kind in ParameterKind]?: string } = {
    person: t('somebody'),
    people: t('somebody'),
    peopleLines: t('somebody'),
    status: t('another status'),
    day: t('a date'),
    list: t('a list'),
    space: t('a space'),
    channel: t('a channel'),
    form: t('a form'),
    template: t('a template'),
    field: t('a field'),
    property: t('a field'),
  }
  function name(parameter: string): string {
    const kind = kinds.get(parameter)
    const value = params[parameter]
    if (kind === 'list' && params.personalList) return t('the personal list')
    const label = nameToday(kind, value, names) || params[labelOf[kind!] ?? '']
    if (typeof label === 'string' && label) return label
    const values = Array.isArray(value)
      ? value.map(String)
      : kind === 'peopleLines' || kind === 'lines'
        ? linesOf(value)
        : []
    const said =
      values.length > 0
        ? join(values.map(each => valueName(kind === 'lines' ? undefined : 'person', each, language, names)))
        : valueName(
            kind,
            excerptOf(String((value as string | null) ?? (kind === 'priority' ? 'Normal' : ''))),
            language,
            names,
          )
    return said || blanks[kind!] || '…'
  }
  return {
    language,
    names,
    excerpt,
    name,
    isText: parameter => ['text', 'lines'].includes(kinds.get(parameter) ?? ''),
    slotValue: parameter =>
      kinds.get(parameter) === 'number'
        ? Number(params[parameter] ?? stepOf(type)?.default?.[parameter] ?? 1) || 0
        : name(parameter),
    say: (words, ...values) => sayWords(words, language, ...values),
    steps: actions =>
      join((actions ?? []).map(action => describeAutomationAction(action, language, task, names))) || t('do nothing'),
    conditions: group => (group && conditionClause(group, language, names)) || t('(empty group)'),
  }
}

const slot = /\{([a-z]\w*)\}/gi
const slotsOf = ([english]: Words) => [...new Set([...english.matchAll(slot)].map(([, name = '']) => name))]

/** Fills in a sentence whose slots are parameters. `{s}` makes a plural of the number before it. */
function fill(words: Words, { say, slotValue }: ReturnType<typeof openWriter>) {
  const slots = slotsOf(words)
  const values: Value[] = []
  for (const name of slots)
    values.push(name === 's' ? (values.findLast(Number.isFinite) === 1 ? '' : 's') : slotValue(name))
  const [english, persian, turkish] = words.map(text =>
    text.replace(slot, (_, name: string) => `{${slots.indexOf(name)}}`),
  )
  return say([english!, persian!, turkish!], ...values)
}

function write(
  sentence: RuleStep['sentence'],
  params: AutomationAction['params'],
  writer: ReturnType<typeof openWriter>,
) {
  if (typeof sentence === 'function') return sentence(params, writer)
  const choices = (typeof sentence[0] === 'string' ? [sentence] : sentence) as readonly Words[]
  const isFilled = (words: Words) => slotsOf(words).every(name => !writer.isText(name) || writer.excerpt(name))
  return fill(choices.find(isFilled) ?? choices.at(-1)!, writer)
}

/** The task that a step names, if it is not the one that everybody expects. */
function nameTask(
  sentence: string,
  { params }: AutomationAction,
  { t, task }: { t: ReturnType<typeof textIn>; task: TaskContext | undefined },
) {
  const { taskTarget, targetTaskName, parentTaskId, parentTaskName } = params as ActionParams<'set_status'>
  if (taskTarget === 'parent') return t('{0} (parent task)', sentence)
  if (taskTarget === 'event' && task?.kind !== 'trigger') return t('{0} (task of the event)', sentence)
  if (taskTarget === 'specific' || taskTarget === 'made') return t('{0} (task {1})', sentence, targetTaskName || '…')
  return parentTaskId ? t('{0} (task {1})', sentence, parentTaskName || '…') : sentence
}

/**
 * A step in words, as it stands within the sentence of its rule: "set status to Review". Names that come with the step count
 * where the maps have none.
 */
export function describeAutomationAction(
  action: AutomationAction,
  language: Language = 'en',
  task?: TaskContext,
  names: AutomationNameMaps = {},
): string {
  const whole = { ...action, params: action.params ?? {} }
  const sentence = stepOf(action.type)?.sentence
  if (!sentence) return automationTokenLabel(action.type, language)
  const writer = openWriter(whole, language, task, names)
  return nameTask(write(sentence, whole.params, writer), whole, { t: textIn(language), task })
}
