/** Nobody types faster than this, nor greets more people in a call. */
const MOST_A_SECOND = 50

/** For one connection: says with each message whether it is to be heard, or one too many in this second. */
export function fewASecond() {
  let [second, heard] = [0, 0]
  return () => {
    const now = Math.floor(performance.now() / 1000)
    heard = now === second ? heard + 1 : 1
    second = now
    return heard <= MOST_A_SECOND
  }
}
