import { toDecimal } from '#common/core/decimals.ts'
import type { InputOf } from '#common/core/functions.ts'
import type { previewFormula as asked } from '#common/crm/properties/functions.ts'
import { kindOfTarget, ownName } from '#common/crm/properties/ownField.ts'
import { evaluateFormula, type FormulaNumber } from '#common/fields/formula.ts'
import type { Reading } from '#server/core/feature.ts'
import { readOwnValues, readRollups } from '#server/crm/properties/shared/ownValues.ts'

const SHOWN = 3

/** Whoever writes a formula sees what it gives for a few of those that have it. */
export async function previewFormula({ target, formula }: InputOf<typeof asked>, c: Reading) {
  const kind = kindOfTarget(target)
  const query: object = kind === 'CrmEntry' ? { object_id: target } : {}
  const holders = await c.list(kind, { query, sort: '-updated_date', limit: SHOWN })
  const [own, rollUp] = await Promise.all([
    readOwnValues(kind, holders, c),
    'rollup' in formula ? readRollups(kind, holders, c) : () => undefined,
  ])
  return holders.map(holder => {
    const { values, unseen } = own.get(holder.id)!
    const numberOf = (key: string) => {
      if (unseen.some(({ name }) => name === ownName(key))) return null
      const value = values[ownName(key)]
      return typeof value === 'number' ? toDecimal(value) : (value as FormulaNumber)
    }
    const value = evaluateFormula(formula, { numberOf, rollUp: rollup => rollUp(holder.id, rollup) })
    return { name: 'title' in holder ? holder.title : holder.name, value: value ?? undefined }
  })
}
