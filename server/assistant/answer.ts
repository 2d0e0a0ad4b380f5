import type { WantedAction } from '#server/assistant/propose.ts'

/** What comes of a request, before any of it is stored. */
export interface Answer {
  text: string
  /** What the person may let happen. */
  actions?: WantedAction[]
  /** Ids of what it rests on, and of files to show. */
  sources?: string[]
  /** What to keep in mind of the person. */
  learned?: string[]
  /** Ids of what to forget. */
  forgotten?: string[]
  /** The proposal that this answer takes back, or the place of which it takes. */
  replaced?: string
  /** It has asked for something that is missing: the whole request, once somebody has answered that. */
  complete?: (reply: string) => string
  /** It did not understand. */
  isPuzzled?: boolean
}
