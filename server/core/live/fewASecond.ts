import { countInSecond } from '#server/core/live/countInSecond.ts'

/** Whoever comes into a call settles a connection with each of thirty others at once, in up to ten messages. */
const MOST_A_SECOND = 300
/** Of all pages that one person has open: when the connection comes back, each of them asks. */
const MOST_OF_ONE = 600

/** What each person has said in this second. */
const hearOf = countInSecond()

/** For one connection of a person: says with each message whether it is to be heard, or one too many in this second. */
export function fewASecond(person: string) {
  const hear = countInSecond()
  return () => {
    const [heard, all] = [hear('', 1), hearOf(person, 1)]
    return heard <= MOST_A_SECOND && all <= MOST_OF_ONE
  }
}
