import { expect, test } from 'vitest'
import { fieldValueOf } from '#common/fields/customFields.ts'
import { evaluateFormula, findCircle, type FormulaExpression, type FormulaInput } from '#common/fields/formula.ts'

const numbers: Record<string, string> = { revenue: '96400', fleet: '12', none: '0', debt: '-0.5' }
const of = (op: 'ADD' | 'SUBTRACT' | 'MULTIPLY' | 'DIVIDE' | 'COALESCE', ...names: string[]): FormulaExpression => ({
  op,
  args: names.map(name => (name in numbers || name === 'missing' ? { property: name } : { literal: name })) as [
    FormulaInput,
    FormulaInput,
  ],
})

test.each([
  [of('DIVIDE', 'revenue', 'fleet'), '8033.3333'],
  [of('DIVIDE', '1', '0.25'), '4'],
  [of('DIVIDE', 'revenue', 'none'), undefined],
  [of('ADD', 'fleet', '0.10'), '12.1'],
  [of('SUBTRACT', 'fleet', 'debt'), '12.5'],
  [of('MULTIPLY', 'debt', '0.0001'), '-0.0001'],
  [of('ADD', 'fleet', 'missing'), undefined],
  [of('COALESCE', 'missing', 'fleet'), '12'],
  [{ literal: '7.50' }, '7.5'],
  [{ rollup: 'DEAL_COUNT' }, undefined],
] as const)('%j comes to %s', (formula, result) => {
  expect(evaluateFormula(formula as FormulaExpression, { numberOf: name => numbers[name] })).toBe(result)
})

test('a formula that needs itself by way of others says how', () => {
  const formulas: Record<string, FormulaExpression> = {
    a: { op: 'ADD', args: [{ property: 'b' }, { literal: '1' }] },
    b: { op: 'ADD', args: [{ property: 'c' }, { property: 'd' }] },
    c: { literal: '1' },
    d: { op: 'ADD', args: [{ property: 'a' }, { property: 'a' }] },
    e: { op: 'ADD', args: [{ property: 'a' }, { literal: '1' }] },
  }
  const find = (key: string) => findCircle(key, each => formulas[each])
  expect(find('a')).toEqual(['a', 'b', 'd', 'a'])
  expect(find('e')).toBeUndefined()
})

test('a task holds what a formula makes of its numbers', () => {
  const config = { formula: { op: 'MULTIPLY', args: [{ property: 'hours' }, { literal: '80' }] } as FormulaExpression }
  const field = { id: 'price', field_type: 'formula', config }
  expect(fieldValueOf({ custom_fields_values: { hours: 1.5 } }, field)).toBe(120)
  expect(fieldValueOf({}, field)).toBeUndefined()
})
