/**
 * Runs `work` after each call, one run at a time: the calls that come while one waits for its turn share it, and it is given
 * what the first of them has said.
 */
export function inTurn<Words extends unknown[]>(work: (...words: Words) => Promise<unknown>) {
  let last = Promise.resolve()
  let isWaiting = false
  return (...words: Words) => {
    if (isWaiting) return last
    isWaiting = true
    last = last
      .catch(() => {}) // whoever has waited for that run knows of it
      .then(async () => {
        isWaiting = false
        await work(...words)
      })
    return last
  }
}
