import type { FeatureRules, RulesByFeature } from '#common/automations/catalogue/featureRules.ts'

const files = Object.values(import.meta.glob<FeatureRules>('../../**/rules.ts', { import: 'default', eager: true }))

/** All that the features bring of one sort, by its name. */
const collect = <Sort extends keyof FeatureRules>(sort: Sort) =>
  Object.assign({}, ...files.map(file => file[sort])) as Required<FeatureRules>[Sort]

type Brought<Sort extends keyof FeatureRules, Rules = RulesByFeature[keyof RulesByFeature]> = Rules extends {
  [Each in Sort]: infer Entries
}
  ? (entries: Entries) => void
  : never
/** The same as a type. */
type Entries<Sort extends keyof FeatureRules> = Brought<Sort> extends (entries: infer All) => void ? All : never

export type EventEntries = Entries<'events'>
export type StepEntries = Entries<'steps'>

export const families = collect('families')
export const facts = collect('facts')

/** In the order of their families, and within one as they say. */
function inOrder<Entry extends { family: string; order?: number }>(entries: Readonly<Record<string, Entry>>) {
  const placeOf = ({ family, order = 50 }: Entry) => (families[family]?.order ?? 999) * 1000 + order
  return Object.fromEntries(Object.entries(entries).toSorted(([, one], [, other]) => placeOf(one) - placeOf(other)))
}
export const events = inOrder(collect('events'))
export const steps = inOrder(collect('steps'))
