/** Stands in no text, and comes through where HTML is cleaned. */
const MARK = '\uFDD0'

/** Puts into a field what `rewrite` makes of its HTML, and answers where in it a range is then. */
export function replaceHtml(field: HTMLElement, rewrite: (html: string) => string, range?: Range) {
  const isWithin = range && field.contains(range.commonAncestorContainer)
  if (isWithin)
    for (const toStart of [false, true]) {
      const edge = range.cloneRange()
      edge.collapse(toStart)
      edge.insertNode(new Text(MARK))
    }
  field.innerHTML = rewrite(field.innerHTML)

  const places: [Text, number][] = []
  const texts = document.createTreeWalker(field, NodeFilter.SHOW_TEXT)
  while (isWithin && texts.nextNode()) {
    const text = texts.currentNode as Text
    for (let at = text.data.indexOf(MARK); at >= 0; at = text.data.indexOf(MARK)) {
      text.deleteData(at, 1)
      places.push([text, at])
    }
  }
  const [start, end = start] = places
  if (!start || !end) return
  const replaced = document.createRange()
  replaced.setStart(...start)
  replaced.setEnd(...end)
  return replaced
}
