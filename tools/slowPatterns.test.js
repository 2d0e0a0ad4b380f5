import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import { parseAst } from 'vite'
import { expect, test } from 'vitest'

// People write what they like, and as much. A pattern that begins anew at each letter of a long text takes minutes for it, and
// a server does nothing else meanwhile: `/-+$/` looks at "-----…!" once for each "-". `/(?<!-)-+$/` looks once.

const LENGTHS = [4000, 64_000]
const PATIENCE_MS = 250

/** The patterns of a file, with the lines on which they stand. */
function findPatterns(file) {
  const text = readFileSync(file, 'utf8')
  const found = []
  const visit = node => {
    if (!node || typeof node !== 'object') return
    if (node.regex && /[+*{]/.test(node.regex.pattern))
      found.push({ ...node.regex, line: `${file}:${text.slice(0, node.start).split('\n').length}` })
    for (const part of Object.values(node)) visit(part)
  }
  visit(parseAst(text, { lang: file.endsWith('x') ? 'tsx' : 'ts' }))
  return found
}

/** What may keep a pattern busy: its own letters, alone and with others. */
function unitsFor(pattern) {
  const letters = [...new Set(pattern.replace(/\\[a-zA-Z]|[()[\]{}|^$?+\\]/g, ''))].slice(0, 12)
  return ['a', '0', ' ', '\n', 'a ', ...letters.flatMap(letter => [letter, `a${letter}`])]
}

/** In milliseconds of the processor's time: other work may keep the machine busy. */
function measure(expression, text) {
  const before = process.cpuUsage()
  text.replace(expression, '')
  return process.cpuUsage(before).user / 1000
}

/** A text that the pattern takes too long for, if there is one. */
function findTrouble({ pattern, flags }) {
  const expression = new RegExp(pattern, flags)
  for (const unit of unitsFor(pattern))
    for (const end of ['', '\u0001'])
      for (const length of LENGTHS) {
        const text = unit.repeat(length / unit.length) + end
        // What runs beside it in this process, such as the clearing of memory, counts too: then it is quick the second time.
        if (measure(expression, text) > PATIENCE_MS && measure(expression, text) > PATIENCE_MS)
          return JSON.stringify(`${unit}${unit}${unit}…${end}`)
      }
}

test.for(['common', 'server', 'client'])('no pattern in %s takes long for any text', { timeout: 180_000 }, folder => {
  const files = readdirSync(folder, { recursive: true }).filter(name => /\.tsx?$/.test(name) && !/\.test\./.test(name))
  const patterns = files.flatMap(name => findPatterns(join(folder, name)))
  const slow = patterns.flatMap(({ line, ...pattern }) => {
    const trouble = findTrouble(pattern)
    return trouble ? `${line} /${pattern.pattern}/ reads ${trouble}` : []
  })
  expect(patterns.length).toBeGreaterThan(50)
  expect(slow).toEqual([])
})
