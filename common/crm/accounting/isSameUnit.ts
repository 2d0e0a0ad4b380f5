interface Counted {
  currency?: string | null
  amountUnit?: string | null
}

/** Rials are called by their name or by their code. Tomans are something else. */
export const codeOfUnit = (unit = '') => (unit.toUpperCase() === 'RIAL' ? 'IRR' : unit.toUpperCase())

/** Whether amounts are counted in the same, so that they can be added up. */
export const isSameUnit = (one: Counted, other: Counted) =>
  one.currency === other.currency && codeOfUnit(one.amountUnit ?? '') === codeOfUnit(other.amountUnit ?? '')
