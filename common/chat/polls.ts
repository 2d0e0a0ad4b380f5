import type { DecisionPoll } from '#common/chat/records.ts'

/** Nobody votes any more: its author has closed it, or its time is over. */
export const isPollClosed = ({ closed, closesAt }: DecisionPoll, now = Date.now()) =>
  !!closed || Date.parse(closesAt ?? '') <= now

/** The answers with the most votes, of which several can have as many. Without any vote, none. */
export function pollWinners({ options, votes }: DecisionPoll) {
  const counts = options.map((_, at) => Object.values(votes).filter(choice => choice === at).length)
  const most = Math.max(...counts)
  return most ? options.filter((_, at) => counts[at] === most) : []
}

/** Two answers that read the same would be one. */
export const hasEqualOptions = (options: readonly string[]) => {
  const said = options.map(option => option.trim().toLowerCase()).filter(Boolean)
  return new Set(said).size < said.length
}
