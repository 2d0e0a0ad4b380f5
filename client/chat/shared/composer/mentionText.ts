import {
  type LocatedMention,
  type MentionEntry,
  locateMentions,
  showMentions,
  storeMentions,
} from '#common/people/mentions.ts'

/** A text with mentions while somebody writes it: as it is shown, and where its mentions stand in it. */
export interface MentionText {
  text: string
  located: readonly LocatedMention<MentionEntry>[]
  /** All that were mentioned here. What is taken back or moved by cutting and pasting means the same as before. */
  known: readonly MentionEntry[]
}

export function openMentionText(stored: string): MentionText {
  const { text, located } = showMentions(stored)
  return { text, located, known: located.map(({ mention }) => mention) }
}

/**
 * Follows an edit, after which the caret stands at `caret`. By the caret it is clear which of two people with the same
 * name was deleted. A mention that was changed itself becomes plain text.
 */
export function editMentionText({ text, located, known }: MentionText, next: string, caret: number): MentionText {
  let after = Math.min(next.length - caret, text.length)
  if (next.slice(next.length - after) !== text.slice(text.length - after)) after = 0
  const longest = Math.min(text.length, next.length) - after
  let before = 0
  while (before < longest && text[before] === next[before]) before++

  const shift = next.length - text.length
  const first = located.filter(({ end }) => end <= before)
  const last = located
    .filter(({ start }) => start >= text.length - after)
    .map(({ mention, start, end }) => ({ mention, start: start + shift, end: end + shift }))
  // Somewhere between these the text has changed, and may show a mention that it did not show before.
  const from = first.at(-1)?.end ?? 0
  const between = locateMentions(next.slice(from, last[0]?.start), known)
  const edited = [
    ...first,
    ...between.map(({ mention, start, end }) => ({ mention, start: start + from, end: end + from })),
    ...last,
  ]
  return { text: next, located: edited, known }
}

/** The mention that a deletion at the caret takes away as a whole. */
export const mentionBeside = ({ located }: MentionText, caret: number, key: 'Backspace' | 'Delete') =>
  located.find(({ start, end }) =>
    key === 'Backspace' ? start < caret && caret <= end : start <= caret && caret < end,
  )

/** A part of the text as it is stored, with the mentions that are whole in it. */
export const storedPart = ({ text, located }: MentionText, from: number, to: number) =>
  storeMentions(
    text.slice(from, to),
    located
      .filter(({ start, end }) => from <= start && end <= to)
      .map(({ mention, start, end }) => ({ mention, start: start - from, end: end - from })),
  )
