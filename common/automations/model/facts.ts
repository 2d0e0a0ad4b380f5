import type { AutomationCondition } from '#common/automations/model/rule.ts'
import { toLatinDigits } from '#common/core/text/numbers.ts'
import type { Words } from '#common/core/text/words.ts'

export type Value = string | number
export type Loose = Value | null | undefined
/** Nothing, one value, the same under several names, or many. */
export type Held = Loose | readonly Loose[]

/** What a condition learns of its field. */
export interface Fact {
  is: Held
  /** Of an amount: in what it is counted, or `TOMAN`. */
  currency?: string | null
  /** What the event has made of it, where it has changed it. */
  changed?: { from: Held; to: Held }
  /** Whether two values mean the same, where their letters don't say so. */
  isSame?: (held: Value, wanted: Loose) => boolean
  /** Each value is a name of its own, which a part of it never means. */
  isWhole?: boolean
  /** A day that nobody waits for any more: it can't be overdue. */
  isSettled?: boolean
  /** With what it is compared, where the condition names no value. */
  wanted?: readonly Loose[]
  /** Nothing stands there yet. Somebody will fill it in, so that a decision by it can wait. */
  isOpen?: boolean
  /** What it is called, if the person of the rule does not see it. */
  hidden?: Words
}

/** All that conditions ask for. Any record can answer: a task, a deal, its customer. */
export interface Facts {
  /** Undefined: there is no such thing here, so that nothing can be said of it. */
  factOf: (condition: AutomationCondition) => Fact | undefined
  /** As whom the rule runs. */
  me: string
  now: Date
  /** That of the workspace, by which days begin. */
  timeZone: string
}

export const numberOf = (value: Loose) => {
  const text = typeof value === 'string' ? toLatinDigits(value).trim() : value
  return text === '' || text == null ? NaN : Number(text)
}
