interface Counted {
  currency?: string | null
  amountUnit?: string | null
}

/** Rials are called by their name or by their code. Tomans are something else. Some systems say no more than the currency. */
export function codeOfUnit({ currency, amountUnit }: Counted) {
  const unit = (amountUnit || currency || '').toUpperCase()
  return unit === 'RIAL' ? 'IRR' : unit
}

/** Whether amounts are counted in the same, so that they can be added up. */
export const isSameUnit = (one: Counted, other: Counted) =>
  one.currency === other.currency && codeOfUnit(one) === codeOfUnit(other)
