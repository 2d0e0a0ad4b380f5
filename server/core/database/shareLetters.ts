/** Of longer answers all people together get so many letters in each ms: that leaves most of it to others. */
const LETTERS_PER_MS = 10_000
/** They may have as much at once as in this time, and nobody waits longer than that for what others have. */
const AT_ONCE_MS = 3000
/** So many letters anybody gets in a minute without waiting, however much others read. */
const FIRST_LETTERS = 15_000_000
const MINUTE_MS = 60_000

/**
 * Whoever reads much again and again has the next of it later, when others have had their turn, however many people do so. Answers for how many
 * ms somebody waits who has just read so much.
 */
export function shareLetters() {
  /** Until when long answers take their time. */
  let due = 0
  /** How much of these each person has had in this minute. */
  const had = new Map<string, number>()
  let minute = 0
  return (person: string, letters: number, now = performance.now()) => {
    if (now - minute > MINUTE_MS) {
      had.clear()
      minute = now
    }
    due = Math.min(Math.max(due, now - AT_ONCE_MS) + letters / LETTERS_PER_MS, now + AT_ONCE_MS)
    const all = (had.get(person) ?? 0) + letters
    had.set(person, all)
    return all > FIRST_LETTERS ? Math.max(0, due - now) : 0
  }
}
