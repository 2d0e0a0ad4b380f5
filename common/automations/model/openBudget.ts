export type Budget = <Result>(compare: () => Result) => Result

/** Where nobody waits but whoever asks, as in a worker. */
export const noBudget: Budget = compare => compare()

/** Many times what the conditions of people need. */
const MOST_MS = 50

/**
 * For what people have others judge, while everybody waits: all that one judgement compares goes through the same budget. Once that is used
 * up, it throws what `refuse` makes, since nobody knows what the rest would have said.
 */
export function openBudget(refuse = () => new Error('These conditions take too long.')): Budget {
  let spent = 0
  let longest = 0
  return compare => {
    // One of them may have been slow only because the machine was busy with something else.
    if (spent - longest > MOST_MS) throw refuse()
    const start = Date.now()
    try {
      return compare()
    } finally {
      const took = Date.now() - start
      spent += took
      longest = Math.max(longest, took)
    }
  }
}
