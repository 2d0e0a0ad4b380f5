interface LayoutTokenRule {
  /** The kind of element. One that begins with ">" must stand exactly so deep in its container: "> .row > .cell". */
  selector: string
  token: string
}

const LAYOUT_CONTAINER_SELECTOR = '.rd-app-page, .rd-app-panel, .rd-os-panel'

/** What the styles want to know about the inside of a container: see AppPage.css and RiridaCard.css. */
const LAYOUT_TOKEN_RULES: LayoutTokenRule[] = [
  { selector: '.rd-responsive-table', token: 'table' },
  { selector: '> .rd-responsive-table', token: 'rows' },
]

function parse({ selector, token }: LayoutTokenRule) {
  if (!selector.startsWith('>')) return { selector, token, depth: 0 }
  const steps = selector
    .split('>')
    .slice(1)
    .map(step => step.trim())
  return { selector: steps.join(' > '), token, depth: steps.length }
}

const found = (pattern: RegExp, text: string) => [...new Set([...text.matchAll(pattern)].map(([, name]) => name!))]

/**
 * Writes into each layout container what it holds (`data-ririda-layout`), so that its style can go by that. With `:has()`
 * the browser would look for it again after every change of a large page. Answers how to stop.
 */
export function installLayoutTokens(page: Document = document, rules = LAYOUT_TOKEN_RULES) {
  const kinds = rules.map(parse)
  const everyKind = kinds.map(({ selector }) => selector).join()
  const selectors = `${everyKind},${LAYOUT_CONTAINER_SELECTOR}`
  const classes = found(/\.([\w-]+)/g, selectors)
  const attributes = found(/\[([\w-]+)/g, everyKind)
  const relevant = [...classes.map(name => `.${name}`), ...attributes.map(name => `[${name}]`), '#root'].join()
  let containers = new Map<Element, Set<string>>()

  function apply() {
    const before = containers
    containers = new Map([...page.querySelectorAll(LAYOUT_CONTAINER_SELECTOR)].map(element => [element, new Set()]))
    for (const element of before.keys()) if (!containers.has(element)) element.removeAttribute('data-ririda-layout')
    for (const element of page.querySelectorAll(everyKind))
      for (const { selector, token, depth } of kinds) {
        if (!element.matches(selector)) continue
        let level = 1
        for (let above = element.parentElement; above; above = above.parentElement, level++) {
          if (!depth || level === depth) containers.get(above)?.add(token)
          if (level === depth) break
        }
      }
    for (const [element, tokens] of containers) {
      const text = kinds
        .map(({ token }) => token)
        .filter(token => tokens.has(token))
        .join(' ')
      if (text !== (element.getAttribute('data-ririda-layout') ?? ''))
        if (text) element.setAttribute('data-ririda-layout', text)
        else element.removeAttribute('data-ririda-layout')
    }
  }

  const matters = ({ type, attributeName, oldValue, target, addedNodes, removedNodes }: MutationRecord) => {
    if (type === 'childList')
      return [...addedNodes, ...removedNodes].some(
        node => node instanceof Element && (node.matches(relevant) || node.querySelector(relevant)),
      )
    if (attributeName !== 'class') return true
    const old = oldValue?.split(/\s+/) ?? []
    return classes.some(name => old.includes(name) !== (target as Element).classList.contains(name))
  }
  const observer = new MutationObserver(changes => changes.some(matters) && apply())
  observer.observe(page, {
    childList: true,
    subtree: true,
    attributeFilter: ['class', ...attributes],
    attributeOldValue: true,
  })
  apply()
  return () => {
    observer.disconnect()
    for (const element of containers.keys()) element.removeAttribute('data-ririda-layout')
  }
}
