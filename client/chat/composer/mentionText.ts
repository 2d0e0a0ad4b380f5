import { type LocatedMention, locateMentions, type MentionEntry, storeMentions } from '#common/people/mentions.ts'

/** A text with mentions while somebody writes it: as it is shown, and where its mentions stand in it. */
export interface MentionText {
  text: string
  located: readonly LocatedMention<MentionEntry>[]
}

const moved =
  (by: number) =>
  ({ mention, start, end }: LocatedMention<MentionEntry>) => ({ mention, start: start + by, end: end + by })

/**
 * Puts something in the place of a part of the text. Of a text it is known by its words alone what it mentions: what stood
 * there before and still does means the same.
 */
export function replacePart(
  { text, located }: MentionText,
  start: number,
  end: number,
  next: string | MentionText,
): MentionText {
  const replaced = located.filter(mention => mention.start < end && start < mention.end)
  const added =
    typeof next === 'string'
      ? {
          text: next,
          located: locateMentions(
            next,
            replaced.map(({ mention }) => mention),
          ),
        }
      : next
  return {
    text: text.slice(0, start) + added.text + text.slice(end),
    located: [
      ...located.filter(mention => mention.end <= start),
      ...added.located.map(moved(start)),
      ...located.filter(mention => end <= mention.start).map(moved(start + added.text.length - end)),
    ],
  }
}

/** A part of the text as it is stored, with the mentions that are whole in it. */
export const storedPart = ({ text, located }: MentionText, from: number, to: number) =>
  storeMentions(text.slice(from, to), located.filter(({ start, end }) => from <= start && end <= to).map(moved(-from)))

export const isSameText = (one: MentionText, other: MentionText) =>
  one.text === other.text &&
  one.located.length === other.located.length &&
  one.located.every(({ mention, start }, at) => {
    const twin = other.located[at]!
    return start === twin.start && mention.raw === twin.mention.raw
  })
