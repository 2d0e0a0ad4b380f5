import { type ActionType, actionTypes, parametersOf } from '#common/automations/catalogue/actions.ts'
import {
  automationEvents,
  type AutomationEventType,
  type TriggerFilters,
} from '#common/automations/catalogue/events.ts'
import type { ParameterKind } from '#common/automations/catalogue/featureRules.ts'
import { automationTokenLabel } from '#common/automations/catalogue/labels.ts'
import { normalizeAutomationPriority } from '#common/automations/catalogue/options.ts'
import type { AutomationAction } from '#common/automations/model/rule.ts'
import { languages } from '#common/core/text/language.ts'
import { toLatinDigits } from '#common/core/text/numbers.ts'
import { wordsOf } from '#common/core/words.ts'
import { DEFAULT_TASK_PRIORITY_FLAGS, describeTaskPriority } from '#common/tasks/priorities.ts'

/** What somebody has said about a rule, as far as the words of the catalogue tell. */
export interface ReadRule {
  eventType?: AutomationEventType
  filters: TriggerFilters
  actions: AutomationAction[]
}

interface Person {
  email: string
  name: string
}

const conjunction = /(?:^|\s)(?:when(?:ever)?|if|once|as soon as|وقتی|هر ?وقت|هرگاه|اگر)\s/iu
const quoted = /[“"«]([^“"«”»]+)[”"»]/u

/** What sets it off, and what it does then. "Tell Ben when a task is late" has them the other way round. */
function split(text: string): [cause: string, effect: string] {
  const clauses = text.split(/[,:،;]\s|\s(?:then|آنگاه|o zaman)\s/iu)
  const [first = '', ...rest] = clauses
  const at = first.search(conjunction)
  if (at > 0) return [first.slice(at), [first.slice(0, at), ...rest].join(' ')]
  return rest.length ? [first, rest.join(' ')] : [text, text]
}

/** Endings change with the sentence, most of all in Turkish: "completed" is meant by "completes". */
function isSameWord(one: string, other: string) {
  const length = Math.min(one.length, other.length)
  return (
    one === other || (length >= 4 && one.slice(0, Math.max(4, length - 2)) === other.slice(0, Math.max(4, length - 2)))
  )
}

/** Of all labels, in any language, the one of whose words the text has most. One that is there by half is not meant. */
function find<Key extends string>(keys: readonly Key[], text: string): Key | undefined {
  const words = wordsOf(text)
  const rated = keys.flatMap(key =>
    languages.map(language => {
      const label = wordsOf(automationTokenLabel(key, language))
      const found = label.filter(word => words.some(other => isSameWord(word, other))).length
      return { key, share: found / label.length, found }
    }),
  )
  const [best] = rated
    .filter(({ share }) => share > 0.5)
    .toSorted((one, other) => other.share * other.found - one.share * one.found)
  return best?.key
}

const priorityIn = (text: string) =>
  DEFAULT_TASK_PRIORITY_FLAGS.find(({ value }) =>
    languages.some(language => {
      const [name = ''] = wordsOf(describeTaskPriority(value, language).label)
      return wordsOf(text).includes(name)
    }),
  )?.value

/** The parameters that the sentence names: people, a priority, a number, and whatever stands between quotation marks. */
function paramsIn(type: ActionType, text: string, people: readonly Person[]) {
  const words = wordsOf(text)
  const person = people.find(({ name }) => wordsOf(name).some(part => part.length > 2 && words.includes(part)))?.email
  const number = /\d+/.exec(toLatinDigits(text))?.[0]
  const said = quoted.exec(text)?.[1]
  const values: { [Kind in ParameterKind]?: unknown } = {
    person,
    people: person && [person],
    peopleLines: person,
    priority: normalizeAutomationPriority(priorityIn(text)) || undefined,
    number: number && Number(number),
    text: said,
    lines: said,
    tag: said,
  }
  const given = parametersOf(type).map(([name, { kind }]) => [name, values[kind]] as const)
  return Object.fromEntries(given.filter(([, value]) => value !== undefined))
}

export function readRule(text: string, people: readonly Person[]): ReadRule {
  const [cause, effect] = split(text)
  const eventType = find(automationEvents, cause)
  const priority = eventType === 'task.priority_changed' ? priorityIn(cause) : undefined
  const steps = effect.split(/\s(?:and|و|ve)\s/iu)
  const actions = steps.flatMap(step => {
    const type = find(actionTypes, step)
    return type ? [{ type, params: paramsIn(type, step, people) }] : []
  })
  return {
    eventType,
    filters: priority ? { toPriority: normalizeAutomationPriority(priority) } : {},
    actions,
  }
}
