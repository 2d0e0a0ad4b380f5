import { type MentionText, replacePart } from '#client/chat/composer/mentionText.ts'
import { type MentionEntry, showMentions } from '#common/people/mentions.ts'

// An element in which people write has no text of its own: only nodes, to which browsers add others as they like. Here they
// are read as one text, in which a mention counts as what is written in its place.

/** An element that is written in like a text area. */
export interface MentionField extends HTMLElement {
  readonly value: string
  readonly selectionStart: number
  readonly selectionEnd: number
  setSelectionRange: (start: number, end?: number) => void
}

interface Piece {
  node: Node
  text: string
  start: number
  mention?: MentionEntry
}

const isBreak = (node: Node | null) => node?.nodeName === 'BR'
const isBlock = (node: Node | null) => node?.nodeName === 'DIV' || node?.nodeName === 'P'
const isTail = (node: Node) => isBreak(node) && (!node.nextSibling || (node as Element).hasAttribute(TAIL))
const TAIL = 'data-rich-mention-tail'

export const mentionOf = (node: Node) => {
  const raw = node instanceof HTMLElement && node.dataset.mentionRaw
  return raw ? showMentions(raw).located[0]?.mention : undefined
}

function piecesOf(root: Node) {
  const pieces: Piece[] = []
  let length = 0
  function add(node: Node, text: string, mention?: MentionEntry) {
    pieces.push({ node, text, start: length, mention })
    length += text.length
  }
  function visit(parent: Node) {
    for (const node of parent.childNodes) {
      // Some browsers begin a block for each line, and a break at the end of a block only keeps it open.
      if (node.previousSibling && (isBlock(node) || isBlock(node.previousSibling))) add(node, '\n')
      const mention = mentionOf(node)
      if (mention) add(node, mention.display, mention)
      else if (node instanceof Text) add(node, node.data)
      else if (!isBreak(node)) visit(node)
      else if (!isTail(node)) add(node, '\n')
    }
  }
  visit(root)
  return pieces
}

/** What stands in the field. Of two people with the same name it is clear which one is left. */
export function readField(root: Node): MentionText {
  const pieces = piecesOf(root)
  return {
    text: pieces.map(({ text }) => text).join(''),
    located: pieces.flatMap(({ mention, start, text }) =>
      mention ? { mention, start, end: start + text.length } : [],
    ),
  }
}

export const mentionNodes = (root: HTMLElement) => [...root.querySelectorAll<HTMLElement>('[data-mention-raw]')]

/** Whether it holds nothing but text and mentions, as `drawField` leaves it. */
export const isTidy = (root: Node) =>
  [...root.childNodes].every(
    node => node instanceof Text || mentionOf(node) || (isBreak(node) && node === root.lastChild),
  ) && needsTail(root) === isBreak(root.lastChild)

/** An empty last line has no room for the caret, and behind a mention some browsers do not show it. */
function needsTail({ lastChild }: Node) {
  const last = isBreak(lastChild) ? lastChild!.previousSibling : lastChild
  return !!last && (!(last instanceof Text) || last.data.endsWith('\n'))
}

export function drawField(root: HTMLElement, { text, located }: MentionText) {
  const nodes: Node[] = []
  let at = 0
  for (const { mention, start, end } of located) {
    if (start > at) nodes.push(new Text(text.slice(at, start)))
    nodes.push(drawMention(mention))
    at = end
  }
  if (at < text.length) nodes.push(new Text(text.slice(at)))
  root.replaceChildren(...nodes)
  if (!needsTail(root)) return
  const tail = document.createElement('br')
  tail.setAttribute(TAIL, 'true')
  root.append(tail)
}

/** Whoever owns the field fills it. */
function drawMention({ raw, display, mentionType }: MentionEntry) {
  const chip = document.createElement('span')
  chip.className = 'chat-composer-rich-mention'
  chip.contentEditable = 'false'
  Object.assign(chip.dataset, { mentionRaw: raw, mentionDisplay: display, mentionType })
  chip.dir = 'auto'
  return chip
}

/** How far into the text a place among its nodes is. */
function offsetOf(root: Node, place: Node, index: number) {
  const pieces = piecesOf(root)
  const child = place instanceof Text ? place : place.childNodes[index]
  for (const { node, text, start, mention } of pieces) {
    if (node === place && place instanceof Text) return start + Math.min(index, text.length)
    if (mention && node.contains(place)) return start + text.length
    const way = (child ?? place).compareDocumentPosition(node)
    const isAfter = way & Node.DOCUMENT_POSITION_FOLLOWING && (child || !(way & Node.DOCUMENT_POSITION_CONTAINED_BY))
    if (isAfter || node === child) return start
  }
  const last = pieces.at(-1)
  return last ? last.start + last.text.length : 0
}

/** Where among the nodes a place in the text is. Within a mention there is none, so it is before or behind it. */
function placeOf(root: Node, offset: number): [node: Node, index: number] {
  for (const { node, text, start } of piecesOf(root)) {
    if (start + text.length < offset) continue
    if (node instanceof Text) return [node, offset - start]
    const index = Array.prototype.indexOf.call(node.parentNode!.childNodes, node)
    return [node.parentNode!, offset - start < text.length / 2 ? index : index + 1]
  }
  return [root, root.childNodes.length]
}

/** The part of the screen that a part of the text takes. */
export function rectOf(root: Node, start: number, end: number) {
  const range = document.createRange()
  range.setStart(...placeOf(root, start))
  range.setEnd(...placeOf(root, end))
  return range.getBoundingClientRect()
}

/** Lets others ask the element what stands in it and what is selected, and select something, as in a text area. */
export function equipField(element: HTMLElement) {
  if ('setSelectionRange' in element) return element as MentionField // a page that was hidden shows again
  // The browser has one selection for the whole page. What was selected here is kept while it is elsewhere.
  let kept = { start: 0, end: 0, text: '' }

  function selection() {
    const { text } = readField(element)
    const { anchorNode, anchorOffset = 0, focusNode, focusOffset = 0 } = window.getSelection() ?? {}
    if (anchorNode && focusNode && element.contains(anchorNode) && element.contains(focusNode)) {
      const ends = [offsetOf(element, anchorNode, anchorOffset), offsetOf(element, focusNode, focusOffset)]
      kept = { start: Math.min(...ends), end: Math.max(...ends), text }
    }
    return kept.text === text ? kept : { start: text.length, end: text.length }
  }
  function select(start: number, end = start) {
    kept = { start, end, text: readField(element).text }
    if (document.activeElement !== element) return
    window.getSelection()?.setBaseAndExtent(...placeOf(element, start), ...placeOf(element, end))
  }
  // Browsers begin at the start, unless it was a click: then they move the caret there afterwards.
  element.addEventListener('focus', () => {
    const { length } = readField(element).text
    if (kept.text.length === length) select(kept.start, kept.end)
    else select(length)
  })
  return Object.defineProperties(element, {
    value: { get: () => readField(element).text },
    selectionStart: { get: () => selection().start },
    selectionEnd: { get: () => selection().end },
    setSelectionRange: { value: select },
  }) as MentionField
}

/** Puts a text in the place of what is selected, as if the person had typed it: they can take it back. */
export function typeInto(field: MentionField, next: string | MentionText, inputType?: string) {
  const { selectionStart: start, selectionEnd: end } = field
  const content = replacePart(readField(field), start, end, next)
  drawField(field, content)
  const caret = start + (typeof next === 'string' ? next : next.text).length
  reveal(field, caret)
  field.setSelectionRange(caret)
  field.dispatchEvent(new InputEvent('input', { bubbles: true, inputType }))
}

/** Scrolls there, as browsers do for what they have written themselves. */
function reveal(field: HTMLElement, caret: number) {
  const range = document.createRange()
  range.setStart(...placeOf(field, caret))
  const mark = document.createElement('span')
  mark.style.scrollMargin = '8px'
  range.insertNode(mark)
  mark.scrollIntoView({ block: 'nearest' })
  mark.remove()
  field.normalize()
}
