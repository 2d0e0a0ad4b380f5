import { normalizeEmail } from '#common/access/principals.ts'

// People, teams and things are mentioned inside the texts that people write. A mention is a piece of the text itself,
// such as "@[Ada Lovelace](mention:people:ada@example.com)", and the kind of what is meant shows in how it begins.

export const MENTION_TYPES = {
  people: '@',
  teams: '@',
  everyone: '@',
  assignees: '@',
  assistant: '@',
  tasks: '@@',
  docs: '@@@',
  whiteboards: '@@@@',
  locations: '@/',
  channels: '#',
} as const
export type MentionType = keyof typeof MENTION_TYPES

const opening = /(@\/|@{1,4}|#)\[([^]+)/
const target = /\(mention:([a-z-]+):([^)]+)\)/y
const legacyEmail = /@([\w.%+-]+@[a-z\d.-]+\.[a-z]{2,})/gi

interface Meant {
  prefix: string
  label: string
  mentionType: string
  mentionId: string
}

interface TextPart {
  type: 'text'
  value: string
}
export interface MentionPart extends Meant {
  type: 'mention'
  /** As it stands in the text. Mentions in an older form have none. */
  raw?: string
  legacyDisplay?: true
  legacy?: true
}

/** A mention beside a text that shows it by its name alone, as in an editor. */
export interface MentionEntry extends Meant {
  raw: string
  display: string
}

export interface MentionOptions {
  /** Says who or what is meant by a name in brackets, as older texts have it. */
  resolveLegacyMention?: (
    written: Pick<Meant, 'prefix' | 'label'>,
  ) => { mentionType?: string; mentionId?: string | number; label?: string } | null | undefined
  /** Also takes "@ada@example.com" for a mention: of anybody, or only of these people. */
  includeLegacyEmails?: boolean
  legacyEmails?: readonly string[]
}

/** The format has no way to write these characters, so a name goes without them. */
export const cleanMentionLabel = (text: string) =>
  text
    .replace(/[\])]/g, '')
    .replace(/[\s\p{Cc}]+/gu, ' ')
    .trim()

const toId = (type: string, id: string | number) => (type === 'people' ? normalizeEmail(id) : String(id))

export function serializeMention({ prefix, label, mentionType, mentionId }: Meant) {
  const id = mentionId.replace(/[\s)]/g, '')
  return `${prefix}[${cleanMentionLabel(label) || id}](mention:${mentionType}:${id})`
}

export const mentionDisplay = (prefix: string, label: string) => `${prefix}[${label}]`

type Part = TextPart | MentionPart

interface Found {
  index: number
  raw: string
}

interface Bracket extends Found {
  prefix: string
  label: string
  /** Names in brackets alone stand for mentions in an editor, and in older texts. */
  target?: { mentionType: string; mentionId: string }
}

/**
 * Each "@[Ada]", with what follows if it is a mention. A name ends at the next "]", so a text is read from one of those to the
 * next: a pattern for the whole would read a text of "@[@[@[…" to its end from each "@[".
 */
function* findBrackets(text: string): Generator<Bracket> {
  let close = 0
  for (let start = 0, end = 0; (end = text.indexOf(']', start)) >= 0; start = end) {
    const found = opening.exec(text.slice(start, end++))
    if (!found) continue
    const [, prefix = '', label = ''] = found
    if (close >= 0 && close < end) close = text.indexOf(')', end)
    target.lastIndex = end
    const [whole = '', mentionType = '', mentionId = ''] = (close >= 0 && target.exec(text)) || []
    end += whole.length
    const index = start + found.index
    yield { index, raw: text.slice(index, end), prefix, label, ...(whole && { target: { mentionType, mentionId } }) }
  }
}

/** A text without its mentions, also as an editor shows them. */
export function withoutMentions(text: string) {
  let rest = ''
  let end = 0
  for (const { index, raw } of findBrackets(text)) {
    rest += `${text.slice(end, index)} `
    end = index + raw.length
  }
  return rest + text.slice(end)
}

/** Cuts a text into the mentions that `read` makes of what was found, and what stands between them. */
function cut<Each extends Found>(
  text: string,
  all: Iterable<Each>,
  read: (found: Each) => Omit<MentionPart, 'type'> | undefined,
) {
  const parts: Part[] = []
  let end = 0
  const addText = (until?: number) => {
    const value = text.slice(end, until)
    if (value) parts.push({ type: 'text', value })
  }
  for (const found of all) {
    const mention = read(found)
    if (!mention) continue
    addText(found.index)
    parts.push({ type: 'mention', ...mention })
    end = found.index + found.raw.length
  }
  addText()
  return parts
}

/** Splits a text into its mentions and all else. Never fails: what is no mention is text. */
export function parseMentions(text: string | null | undefined, options: MentionOptions = {}): Part[] {
  const { resolveLegacyMention, includeLegacyEmails, legacyEmails } = options
  const known = legacyEmails && new Set(legacyEmails.map(normalizeEmail))

  let parts = cut(text ?? '', findBrackets(text ?? ''), ({ raw, prefix, label, target }) => {
    if (!target) return
    const { mentionType, mentionId } = target
    return { prefix, label: cleanMentionLabel(label), mentionType, mentionId: toId(mentionType, mentionId), raw }
  })
  const cutFurther = (how: (text: string) => Part[]) => {
    parts = parts.flatMap(part => (part.type === 'text' ? how(part.value) : part))
  }
  if (resolveLegacyMention)
    cutFurther(text =>
      cut(text, findBrackets(text), ({ index, raw, prefix, label: written }) => {
        if (text.startsWith('(mention:', index + raw.length)) return // a mention that is not whole
        const label = cleanMentionLabel(written)
        const meant = resolveLegacyMention({ prefix, label })
        if (!meant?.mentionType || !meant.mentionId) return
        const { mentionType } = meant
        return {
          prefix,
          label: cleanMentionLabel(meant.label ?? '') || label,
          mentionType,
          mentionId: toId(mentionType, meant.mentionId),
          legacyDisplay: true,
        }
      }),
    )
  if (includeLegacyEmails)
    cutFurther(text => {
      const found = Array.from(text.matchAll(legacyEmail), ({ 0: raw, 1: address, index }) => ({ index, raw, address }))
      return cut(text, found, ({ address }) => {
        const email = normalizeEmail(address)
        if (known && !known.has(email)) return
        return { prefix: '@', label: email, mentionType: 'people', mentionId: email, legacy: true }
      })
    })
  return parts.length ? parts : [{ type: 'text', value: '' }]
}

/** A text as an editor shows it, with its mentions beside it. */
export function toMentionDisplayText(text: string | null | undefined, options?: MentionOptions) {
  const { text: shown, located } = showMentions(text, options)
  return { text: shown, mentions: located.map(({ mention }) => mention) }
}

/** A text as it reads, for whatever can not show mentions. */
export const toMentionPlainText = (text: string | null | undefined) =>
  parseMentions(text)
    .map(part => (part.type === 'text' ? part.value : part.prefix + part.label))
    .join('')

/** The same, with the place of each mention. */
export function showMentions(text: string | null | undefined, options?: MentionOptions) {
  let shown = ''
  const located: LocatedMention<MentionEntry>[] = []
  for (const part of parseMentions(text, options)) {
    const start = shown.length
    if (part.type === 'text') {
      shown += part.value
      continue
    }
    const { prefix, label, mentionType, mentionId, raw = serializeMention(part) } = part
    const display = mentionDisplay(prefix, label)
    shown += display
    located.push({ mention: { raw, display, prefix, label, mentionType, mentionId }, start, end: shown.length })
  }
  return { text: shown, located }
}

type Shown = Pick<MentionEntry, 'raw' | 'display'>

export interface LocatedMention<Entry> {
  mention: Entry
  start: number
  end: number
}

/**
 * Where each mention stands in a text that shows it by its name. Of two people with the same name, the text alone can not
 * say which one was deleted: an editor that shows mentions as chips gives the `raw` of those that remain, in their order.
 */
export function locateMentions<Entry extends Shown>(
  text: string,
  mentions: readonly Entry[],
  remaining?: readonly string[],
) {
  const left = [...mentions]
  const current = remaining
    ? remaining.flatMap(raw => {
        const at = left.findIndex(mention => mention.raw === raw)
        return at < 0 ? [] : left.splice(at, 1)
      })
    : left
  const located: LocatedMention<Entry>[] = []
  // "@[Plan]" also stands in "@@[Plan]", which is something else: those that begin with more go first.
  const signs = ({ display }: Entry) => display.indexOf('[')
  for (const mention of current.toSorted((one, other) => signs(other) - signs(one))) {
    const { raw, display } = mention
    if (!raw || !display) continue
    let start = text.indexOf(display)
    const isTaken = () => located.some(other => start < other.end && other.start < start + display.length)
    while (start >= 0 && isTaken()) start = text.indexOf(display, start + 1)
    if (start >= 0) located.push({ mention, start, end: start + display.length })
  }
  return located.sort((one, other) => one.start - other.start)
}

/** The mentions that a text still shows: the others have been deleted from it. */
export function mentionsInText<Entry extends Shown>(
  mentions: readonly Entry[],
  text: string,
  remaining?: readonly string[],
) {
  const shown = new Set(locateMentions(text, mentions, remaining).map(({ mention }) => mention))
  return mentions.filter(mention => shown.has(mention))
}

/** The text to keep, from what an editor shows. */
export const restoreMentionTokens = (text: string, mentions: readonly Shown[], remaining?: readonly string[]) =>
  storeMentions(text, locateMentions(text, mentions, remaining))

/** The same, for mentions whose places are known, in their order. */
export function storeMentions(text: string, located: readonly LocatedMention<Shown>[]) {
  let stored = ''
  let end = 0
  for (const { mention, start, end: next } of located) {
    stored += text.slice(end, start) + mention.raw
    end = next
  }
  return stored + text.slice(end)
}

const specialMentions = ['assistant', 'everyone', 'assignees'] as const

/** By what the assistant is mentioned. Groups are called as their kind. */
export const ORLEK = { id: 'orlek', name: 'Orlek' } as const

/** The assistant and groups that may be offered, of those that a composer asks for. */
export const specialMentionIds = (wanted: string | readonly string[] | null | undefined) =>
  specialMentions.filter(id => [wanted].flat().includes(id))
