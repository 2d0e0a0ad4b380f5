import { followPlace } from '#client/ui/editors/followPlace.ts'

/** Stands in no text, and comes through where HTML is cleaned. */
const MARK = '\uFDD0'

type Place = [node: Node, offset: number]

/** What a text says, and where each line begins, in its order. */
function* readSigns(field: Element): Generator<[node: Node, signs: string]> {
  const nodes = document.createTreeWalker(field)
  while (nodes.nextNode()) {
    const node = nodes.currentNode
    if (node instanceof Text) yield [node, node.data]
    else if (node.nodeName === 'BR') yield [node, '\n']
    else if (/^(P|H\d|LI|DIV|PRE|T[DH])$/.test(node.nodeName)) yield [node, '\u2029']
  }
}
const textOf = (field: Element) => Array.from(readSigns(field), ([, signs]) => signs).join('')

function placeAt(field: Element, at: number): Place {
  let end = 0
  for (const [node, signs] of readSigns(field)) {
    end += signs.length
    if (end < at) continue
    if (node instanceof Text) return [node, at - end + signs.length]
    return node.nodeName === 'BR'
      ? [node.parentNode!, [...node.parentNode!.childNodes].indexOf(node as ChildNode) + 1]
      : [node, 0]
  }
  return [field, field.childNodes.length]
}

/** Where the marks stand in a text that others have written without them. */
function findAgain(field: Element, marked: string) {
  const [ahead = '', between = '', behind = ''] = marked.split(MARK)
  const before = ahead + between + behind
  if (!before.trim()) return []
  const after = textOf(field)
  return [ahead.length, ahead.length + between.length].map(at => placeAt(field, followPlace(before, after, at)))
}

function takeMarks(field: Element) {
  const places: Place[] = []
  const texts = document.createTreeWalker(field, NodeFilter.SHOW_TEXT)
  while (texts.nextNode()) {
    const text = texts.currentNode as Text
    for (let at = text.data.indexOf(MARK); at >= 0; at = text.data.indexOf(MARK)) {
      text.deleteData(at, 1)
      places.push([text, at])
    }
  }
  return places
}

/** Puts into a field what `rewrite` makes of its HTML, and answers where in it a range is then. */
export function replaceHtml(field: HTMLElement, rewrite: (html: string) => string, range?: Range) {
  const isWithin = range && field.contains(range.commonAncestorContainer)
  if (isWithin)
    for (const toStart of [false, true]) {
      const edge = range.cloneRange()
      edge.collapse(toStart)
      edge.insertNode(new Text(MARK))
    }
  const html = rewrite(field.innerHTML)
  const isOurs = !isWithin || html.includes(MARK)
  const marked = isOurs ? '' : textOf(field)
  field.innerHTML = html

  const [start, end = start] = isOurs ? takeMarks(field) : findAgain(field, marked)
  if (!start || !end) return
  const replaced = document.createRange()
  replaced.setStart(...start)
  replaced.setEnd(...end)
  return replaced
}
