/** An exact number as text, such as "-12.50": an amount of money, a quantity. None of these may become a JavaScript number. */
export type Decimal = string

/** More digits than this nobody means as a number, and the database would refuse to count with very many. */
const form = /^-?(0|[1-9]\d{0,39})(\.\d{1,40})?$/

/** Whether a text means a number. A code such as "007" does not. */
export const isDecimal = (text: string) => form.test(text)

/** `units` counts the smallest part that the text names, as the cents of "12.50". */
function read(text: Decimal) {
  const [, sign, whole, fraction = ''] = /^(-?)(\d+)(?:\.(\d+))?$/.exec(text) ?? []
  if (whole === undefined) throw new RangeError(`This is no decimal number: ${text}`)
  return { units: BigInt(`${sign}${whole}${fraction}`), places: fraction.length }
}

/** A number as text. JavaScript itself writes very small and very large ones as "1.5e-7". */
export function toDecimal(number: number): Decimal {
  const [digits, exponent] = String(number).split('e') as [string, string?]
  if (!exponent) return digits
  const { units, places } = read(digits)
  const wanted = places - Number(exponent)
  return wanted < 0 ? write(units * 10n ** BigInt(-wanted), 0) : write(units, wanted)
}

function write(units: bigint, places: number): Decimal {
  const digits = String(units < 0 ? -units : units).padStart(places + 1, '0')
  const [whole, fraction] = [digits.slice(0, digits.length - places), digits.slice(digits.length - places)]
  return `${units < 0 ? '-' : ''}${whole}${fraction && `.${fraction}`}`
}

const unitsAt = ({ units, places }: ReturnType<typeof read>, wanted: number) => units * 10n ** BigInt(wanted - places)

/** All together, with as many places as the longest of them has. */
export function addDecimals(decimals: readonly Decimal[]): Decimal {
  const all = decimals.map(read)
  const most = all.reduce((most, { places }) => Math.max(most, places), 0)
  return write(
    all.reduce((sum, each) => sum + unitsAt(each, most), 0n),
    most,
  )
}

export const subtractDecimals = (from: Decimal, decimal: Decimal) =>
  addDecimals([from, multiplyDecimals(decimal, '-1')])

/** With all its places: who shows it rounds it. */
export function multiplyDecimals(one: Decimal, other: Decimal): Decimal {
  const [a, b] = [read(one), read(other)]
  return write(a.units * b.units, a.places + b.places)
}

/** With just so many places. A half counts as a whole, below zero too: "-0.125" is "-0.13". */
export function roundDecimal(decimal: Decimal, places: number): Decimal {
  const { units, places: held } = read(decimal)
  if (held <= places) return write(unitsAt({ units, places: held }, places), places)
  const part = 10n ** BigInt(held - places)
  const half = units < 0 ? -part / 2n : part / 2n
  return write((units + half) / part, places)
}

/** With up to 20 places: who shows it rounds it. */
export function divideDecimal(decimal: Decimal, by: number | Decimal): Decimal {
  const exact = read(decimal)
  const divisor = read(typeof by === 'number' ? toDecimal(by) : by)
  const quotient = write((exact.units * 10n ** BigInt(21 + divisor.places)) / divisor.units, exact.places + 21)
  return trimDecimal(roundDecimal(quotient, 20))
}

/** Without zeros that say nothing: "12.50" is "12.5". */
export function trimDecimal(decimal: Decimal): Decimal {
  let { units, places } = read(decimal)
  while (places && units % 10n === 0n) {
    units /= 10n
    places--
  }
  return write(units, places)
}

/** By size, for sorting: below zero if the first is less, and 0 if they are equal, as "1.5" and "1.50" are. */
export function compareDecimals(one: Decimal, other: Decimal) {
  const [a, b] = [read(one), read(other)]
  const places = Math.max(a.places, b.places)
  const [first, second] = [unitsAt(a, places), unitsAt(b, places)]
  return first < second ? -1 : first > second ? 1 : 0
}
