import { readdirSync, readFileSync } from 'node:fs'
import { dirname, join } from 'node:path'
import { expect, test } from 'vitest'

const files = readdirSync('client', { recursive: true }).map(name => `client/${name.replaceAll('\\', '/')}`)
const textOf = new Map(files.filter(name => /\.(tsx?|css)$/.test(name)).map(name => [name, readFileSync(name, 'utf8')]))

/** What comes with a file by itself, and not only when somebody opens something. */
const importsOf = new Map(
  Array.from(textOf, ([name, text]) => {
    const paths = text.matchAll(/^(?:import(?! type)|\} from|export .* from|@import) ?.*?'([#.][^']+)'/gm)
    const resolve = path => (path.startsWith('#') ? path.slice(1) : join(dirname(name), path).replaceAll('\\', '/'))
    return [name, Array.from(paths, ([, path]) => resolve(path))]
  }),
)

function* loadedWith(file, seen = new Set()) {
  if (seen.has(file)) return
  seen.add(file)
  yield file
  for (const next of importsOf.get(file) ?? []) yield* loadedWith(next, seen)
}

test('whatever wears a class of the kit loads its style sheet, and does not rely on another page for it', () => {
  /** @type {Map<string, string[]>} */
  const homes = new Map()
  for (const [name, text] of textOf)
    if (/^client\/ui\/.*\.css$/.test(name))
      for (const [, found] of text.matchAll(/^\s*\.((?:rd|ririda)-[\w-]+)/gm))
        homes.set(found, [...(homes.get(found) ?? []), name])
  const always = new Set(loadedWith('client/boot/main.tsx'))
  const missing = []
  for (const [name, text] of textOf) {
    if (!name.endsWith('.tsx') || /\.(test|kit)\.tsx$/.test(name)) continue
    const worn = [...text.matchAll(/(?<![\w.-])(?:rd|ririda)-[\w-]+(?![\w-])/g)]
      .map(([word]) => word)
      .filter(word => homes.has(word))
    if (!worn.length) continue
    const loaded = new Set([...always, ...loadedWith(name)])
    for (const word of new Set(worn))
      if (!homes.get(word).some(sheet => loaded.has(sheet))) missing.push(`${name}: ${word} of ${homes.get(word)[0]}`)
  }
  expect(homes.size).toBeGreaterThan(50)
  expect(missing).toEqual([])
})
