import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import { expect, test } from 'vitest'

// `.card + *` may be any node that follows another. With one such rule anywhere, whatever is added to a page has the browser
// work out the styles of all that stands around it anew: in a long conversation that takes longer than a frame.
const followsSomething = /[+~] (\*|:[\w-]+(\([^{;]*\))?)+ *[,{]/g

test('no style is for whatever follows something else', () => {
  const files = readdirSync('client', { recursive: true }).filter(name => name.endsWith('.css'))
  const slow = files.flatMap(name => readFileSync(join('client', name), 'utf8').match(followsSomething) ?? [])
  expect(files.length).toBeGreaterThan(50)
  expect(slow).toEqual([])
})
