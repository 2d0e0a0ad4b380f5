/** Runs `work` after each call, one run at a time: the calls that come while one waits for its turn share it. */
export function inTurn(work: () => Promise<unknown>) {
  let last = Promise.resolve()
  let isWaiting = false
  return () => {
    if (isWaiting) return last
    isWaiting = true
    last = last
      .catch(() => {}) // whoever has waited for that run knows of it
      .then(async () => {
        isWaiting = false
        await work()
      })
    return last
  }
}
