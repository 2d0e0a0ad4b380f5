import {
  addDecimals,
  compareDecimals,
  type Decimal,
  divideDecimal,
  isDecimal,
  multiplyDecimals,
  roundDecimal,
  subtractDecimals,
  trimDecimal,
} from '#common/core/decimals.ts'

export const FORMULA_OPERATIONS = ['ADD', 'SUBTRACT', 'MULTIPLY', 'DIVIDE', 'COALESCE'] as const
export type FormulaOperation = (typeof FORMULA_OPERATIONS)[number]

/**
 * A number that somebody has written, or that of another field, by its key. Custom fields of tasks are named by their ids, with the `key`
 * under which a task brings along what it held in a copy of the field.
 */
export type FormulaInput = { literal: Decimal } | { property: string; key?: string }

/** What a computed field comes to. */
export type FormulaExpression =
  | { literal: Decimal }
  | { op: FormulaOperation; args: [FormulaInput, FormulaInput] }
  /** How many deals there are, or what those that were won come to in one currency. */
  | { rollup: 'DEAL_COUNT' }
  | { rollup: 'WON_AMOUNT'; currency: string }
export type Rollup = Extract<FormulaExpression, { rollup: string }>

/** Results are no longer than that. */
const PLACES = 4

/** A number that a formula asks for or comes to. Undefined: there is none. Null: whoever looks may not see it, so that nothing takes its place. */
export type FormulaNumber = Decimal | null | undefined

export interface FormulaFacts {
  numberOf: (property: string, key?: string) => FormulaNumber
  rollUp?: (rollup: Rollup) => FormulaNumber
}

/** What a formula comes to, or nothing where a number is missing or it would divide by zero. */
export function evaluateFormula(formula: FormulaExpression, { numberOf, rollUp }: FormulaFacts): FormulaNumber {
  const read = (input: FormulaInput) => {
    const number = 'literal' in input ? input.literal : numberOf(input.property, input.key)
    return number === null || (number !== undefined && isDecimal(number)) ? number : undefined
  }
  const compute = () => {
    if ('rollup' in formula) return rollUp?.(formula)
    if ('literal' in formula) return read(formula)
    const [one, other] = formula.args.map(read)
    if (formula.op === 'COALESCE') return one === undefined ? other : one
    if (one === null || other === null) return null
    if (one === undefined || other === undefined) return undefined
    switch (formula.op) {
      case 'ADD':
        return addDecimals([one, other])
      case 'SUBTRACT':
        return subtractDecimals(one, other)
      case 'MULTIPLY':
        return multiplyDecimals(one, other)
      case 'DIVIDE':
        return compareDecimals(other, '0') ? divideDecimal(one, other) : undefined
    }
  }
  const result = compute()
  return result === undefined || result === null ? result : trimDecimal(roundDecimal(result, PLACES))
}

/** The fields that a formula needs itself. */
export const inputsOf = (formula: FormulaExpression) =>
  'args' in formula ? formula.args.flatMap(input => ('property' in input ? input.property : [])) : []

/** The same formula with other fields, each found by the one that stands there now. */
export const withInputs = (formula: FormulaExpression, inputFor: (property: string) => FormulaInput) => {
  if (!('args' in formula)) return formula
  const [one, other] = formula.args.map(input => ('property' in input ? inputFor(input.property) : input))
  return { ...formula, args: [one!, other!] } satisfies FormulaExpression
}

/** The way from a formula back to itself, by the keys of their fields, if there is one. */
export function findCircle(key: string, formulaOf: (key: string) => FormulaExpression | undefined) {
  const seen = new Set<string>()
  function follow(way: readonly string[]): readonly string[] | undefined {
    const formula = formulaOf(way.at(-1)!)
    for (const next of formula ? inputsOf(formula) : []) {
      if (next === key) return [...way, next]
      if (seen.has(next)) continue
      seen.add(next)
      const circle = follow([...way, next])
      if (circle) return circle
    }
  }
  return follow([key])
}
