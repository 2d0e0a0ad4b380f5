import { events, steps } from '#common/automations/catalogue/allRules.ts'
import type { Lack } from '#common/automations/catalogue/featureRules.ts'
import type { Language } from '#common/core/text/language.ts'
import { sayWords } from '#common/core/text/words.ts'

const lacksOf = (type: string): readonly Lack[] =>
  (Object.hasOwn(steps, type) ? steps[type] : Object.hasOwn(events, type) ? events[type] : undefined)?.lacks ?? []

/** What is wrong with the choices of a step, or with the filters of an event. */
export const automationOptionErrors = (
  type: string,
  params: Readonly<Record<string, unknown>> = {},
  language: Language = 'en',
) => lacksOf(type).flatMap(([words, isThere]) => (isThere(params) ? [sayWords(words, language)] : []))

/** All that steps and events can lack, for whoever hands it on in the words of its reader. */
export const lackTexts = Object.fromEntries(
  [
    ...[...Object.values(steps), ...Object.values(events)].flatMap(({ lacks = [] }) => lacks.map(([words]) => words)),
    ...Object.values(events).flatMap(({ allows }) => (allows ? [allows[0]] : [])),
  ].map(([english, persian, turkish]) => [english, [persian, turkish] as const]),
)
