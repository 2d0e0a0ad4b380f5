import { readdirSync, readFileSync } from 'node:fs'
import { expect, test } from 'vitest'

/** Every declaration with the whole selector and the conditions under which it counts. */
function readDeclarations(css: string) {
  const around: string[] = []
  return css
    .replace(/\/\*.*?\*\//gs, '')
    .split(/(?<=[{};])/)
    .flatMap(part => {
      const text = part.slice(0, -1).trim()
      if (part.endsWith('{')) around.push(text)
      const selector = around
        .filter(each => !each.startsWith('@'))
        .reduce((outer, each) => (each.includes('&') ? each.replaceAll('&', outer) : `${outer} ${each}`), '')
      const conditions = around.filter(each => each.startsWith('@')).join()
      if (part.endsWith('}')) around.pop()
      return part.endsWith('{') ? [] : { text, selector, conditions }
    })
}

/** What a selector is about: its last part, without its states. */
const subject = (selector: string) =>
  /[^\s>+~]*$/.exec(selector.replace(/(?<!^|[\s>+~]):[\w-]+(\((?:[^()]|\([^()]*\))*\))?/g, ''))![0]

/** A finger reaches these otherwise: it selects the row first, or ticks the box through the icon that lies there. */
const isReached = /selected|::after|svg|input$|checkbox$|is-usual$/

test('no control waits for a pointer where there is none', () => {
  const waiting = readdirSync('client', { recursive: true, encoding: 'utf8' }).flatMap(file => {
    if (!file.endsWith('.css')) return []
    const all = readDeclarations(readFileSync(`client/${file}`, 'utf8'))
    const shown = all.filter(({ text, selector }) => /^opacity: (?!0$)/.test(text) && selector.includes(':hover'))
    const minded = all.filter(({ conditions }) => conditions.includes('(hover: '))
    const isOf = (selector: string) => (other: { selector: string }) => subject(other.selector) === subject(selector)
    return all
      .filter(({ text, conditions }) => text === 'opacity: 0' && !/\(hover: |keyframes/.test(conditions))
      .filter(({ selector }) => selector.includes(':hover') || shown.some(isOf(selector)))
      .filter(({ selector }) => !isReached.test(selector) && !minded.some(isOf(selector)))
      .map(({ selector }) => `${file}: ${selector.trim()} needs opacity: var(--rd-until-hover)`)
  })
  expect(waiting).toEqual([])
})
