const rightToLeft = /[\u0590-\u08FF\uFB1D-\uFEFC]/
const leftToRight = /[A-Za-z\u00C0-\u024F]/

/**
 * Short facts in one line: "Ada · January 17". Those that there are not are left out. Where scripts of both directions meet, each fact
 * stands alone, so that a day stays with its month after a name in other letters.
 */
export function joinFacts(facts: readonly (string | number | false | null | undefined)[], between = ' · ') {
  const said = facts.filter(Boolean).map(String)
  const line = said.join(between)
  const isMixed = rightToLeft.test(line) && leftToRight.test(line)
  return isMixed ? said.map(fact => `\u2068${fact}\u2069`).join(between) : line
}
