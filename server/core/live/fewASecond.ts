/** Whoever comes into a call settles a connection with each of thirty others at once, in up to ten messages. */
const MOST_A_SECOND = 300
/** Of all pages that one person has open: when the connection comes back, each of them asks. */
const MOST_OF_ONE = 600

let second = 0
/** What each person has said in this second. */
const heardOf = new Map<string, number>()

/** For one connection of a person: says with each message whether it is to be heard, or one too many in this second. */
export function fewASecond(person: string) {
  let [last, heard] = [0, 0]
  return () => {
    const now = Math.floor(performance.now() / 1000)
    if (now !== second) heardOf.clear()
    second = now
    heard = now === last ? heard + 1 : 1
    last = now
    const all = (heardOf.get(person) ?? 0) + 1
    heardOf.set(person, all)
    return heard <= MOST_A_SECOND && all <= MOST_OF_ONE
  }
}
