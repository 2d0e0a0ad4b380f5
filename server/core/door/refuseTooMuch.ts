import { wrongInput } from '#server/core/errors.ts'

const [TEXT, ESCAPE, LIST, FIELDS, NEXT, END_OF_LIST, END_OF_FIELDS] = Buffer.from('"\\[{,]}')

const MOST_FIELDS = 2000
/** In one list. */
const MOST_PARTS = 50_000
const MOST_DEEP = 200
/** In all: to read this much takes some 50 milliseconds, for which everybody waits. A long text takes a tenth of that. */
const MOST_IN_ALL = 300_000
/** A list or a record takes as long as several texts, and so does all that looks at it afterwards. */
const COST_OF_HOLDER = 5

/**
 * Looks at JSON before it is read. Many small parts take seconds to read, what goes through all that lies in an input would run out of
 * room for its calls, and what copies a record would take long. No text, list or record needs so much.
 */
export function refuseTooMuch(json: Uint8Array) {
  if (isTooMuch(json)) throw wrongInput('Too much lies in each other here.')
}

function isTooMuch(json: Uint8Array) {
  /** How many more parts each may have that is open here. */
  const left = new Int32Array(MOST_DEEP + 1)
  let depth = 0
  let inAll = 0
  for (let at = 0; at < json.length; at++) {
    const sign = json[at]
    if (sign === TEXT) {
      while (++at < json.length && json[at] !== TEXT) if (json[at] === ESCAPE) at++
    } else if (sign === NEXT) {
      if (!--left[depth]! || ++inAll > MOST_IN_ALL) return true
    } else if (sign === LIST || sign === FIELDS) {
      if (++depth > MOST_DEEP) return true
      left[depth] = sign === LIST ? MOST_PARTS : MOST_FIELDS
      if ((inAll += COST_OF_HOLDER) > MOST_IN_ALL) return true
    } else if (sign === END_OF_LIST || sign === END_OF_FIELDS) {
      if (--depth <= 0) return false // it ends here, or is wrong
    }
  }
  return false
}

/** The same of a form, which has nothing but fields. */
export function refuseManyFields(form: string) {
  if (form.split('&', MOST_FIELDS + 1).length > MOST_FIELDS) throw wrongInput('This form has too many fields.')
}
