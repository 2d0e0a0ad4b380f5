/** Who has reacted with what, and when. */
export interface ReactionDetail {
  emoji: string
  email: string
  reacted_at: string
}

/** What a message or a comment keeps of the reactions to it. */
export interface Reacted {
  /** By emoji, the addresses of those who have reacted with it. */
  reactions?: Record<string, string[]> | null
  reaction_details?: ReactionDetail[] | null
}

/** The most that one message takes, so that its row stays readable. */
const MOST_REACTIONS = 50

/** Adds somebody's reaction, or takes it back. The same again changes nothing. */
export function changeReaction(
  { reactions, reaction_details }: Reacted,
  { emoji, email, isOn }: { emoji: string; email: string; isOn: boolean },
  reacted_at: string,
) {
  const { [emoji]: people = [], ...others } = reactions ?? {}
  const isSame = people.includes(email) === isOn
  const isFull = isOn && !people.length && Object.keys(others).length >= MOST_REACTIONS
  if (isSame || isFull) return { reactions: reactions ?? {}, reaction_details: reaction_details ?? [] }
  const remaining = isOn ? [...people, email] : people.filter(other => other !== email)
  const details = (reaction_details ?? []).filter(detail => detail.emoji !== emoji || detail.email !== email)
  return {
    // Each stays where it was while others react too.
    reactions: Object.fromEntries(
      Object.entries({ ...reactions, [emoji]: remaining }).filter(([, people]) => people.length > 0),
    ),
    reaction_details: isOn ? [...details, { emoji, email, reacted_at }] : details,
  }
}

/** Each reaction of each person, the newest first. Older ones have no time. */
export function reactionDetailEntries({ reactions, reaction_details }: Reacted) {
  const times = new Map(reaction_details?.map(({ emoji, email, reacted_at }) => [`${emoji} ${email}`, reacted_at]))
  return Object.entries(reactions ?? {})
    .flatMap(([emoji, people]) =>
      people.map(email => {
        const id = `${emoji} ${email}`
        return { id, emoji, email, reactedAt: times.get(id) }
      }),
    )
    .sort((one, other) => (other.reactedAt ?? '').localeCompare(one.reactedAt ?? ''))
}
