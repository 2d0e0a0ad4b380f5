import {
  cleanMentionLabel,
  MENTION_TYPES,
  type MentionEntry,
  mentionDisplay,
  type MentionType,
  serializeMention,
} from '#common/people/mentions.ts'

/** What people type to mention something. Teams are found among the people. */
export const MENTION_TYPE_BY_TRIGGER = Object.freeze({
  '@': 'people',
  '@@': 'tasks',
  '@@@': 'docs',
  '@@@@': 'whiteboards',
  '@/': 'locations',
  '#': 'channels',
} satisfies Record<string, MentionType>)

type MentionTrigger = keyof typeof MENTION_TYPE_BY_TRIGGER
/** What can be looked for. */
export type MentionKind = (typeof MENTION_TYPE_BY_TRIGGER)[MentionTrigger]

/** A mention that somebody is about to type. */
export interface TypedMention {
  trigger: MentionTrigger
  type: MentionKind
  /** What they have typed after the trigger. */
  query: string
  start: number
  end: number
}

// Within a word, as in an address, these signs mean nothing.
const typed = /(?:^|\s)(@\/|@{1,4}(?!@)|#)(\S*)$/

/** The mention that ends at the caret, if one is being typed there. */
export function detectMentionTrigger(text: string, caret = text.length): TypedMention | null {
  const end = Math.max(0, Math.min(caret, text.length))
  const [, trigger, query] = typed.exec(text.slice(0, end)) ?? []
  if (!trigger || query === undefined) return null
  const known = trigger as MentionTrigger
  return {
    trigger: known,
    type: MENTION_TYPE_BY_TRIGGER[known],
    query,
    start: end - trigger.length - query.length,
    end,
  }
}

interface MentionedThing {
  mentionType: MentionType
  id: string
  name: string
}

/** How something is mentioned: as an editor shows it, and as the text keeps it. */
export function buildMention({ mentionType, id, name }: MentionedThing): MentionEntry {
  const prefix = MENTION_TYPES[mentionType]
  const mentionId = id.replace(/[\s)]/g, '')
  const label = cleanMentionLabel(name) || mentionId
  const meant = { prefix, label, mentionType, mentionId }
  return { ...meant, display: mentionDisplay(prefix, label), raw: serializeMention(meant) }
}

/** What to put between two pieces of a text, so that it stands apart from both. */
export const withSpaces = (before: string, inserted: string, after: string) =>
  (/\S$/.test(before) ? ' ' : '') + inserted + (/^\s/.test(after) ? '' : ' ')
