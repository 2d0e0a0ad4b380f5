import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import { expect, test } from 'vitest'

const files = ['client', 'server', 'common', 'tests', 'tools']
  .flatMap(side => readdirSync(side, { recursive: true }).map(name => join(side, name).replaceAll('\\', '/')))
  .concat(readdirSync('.'))
const there = new Set(files)

/** The files of which a README speaks. "….slot.tsx" and "Something.slot.tsx" are names to be given. */
const namedIn = readme =>
  [...readFileSync(readme, 'utf8').matchAll(/`([^`\s]+\.(?:tsx?|js|css|md))`/g)]
    .map(([, name]) => name)
    .filter(name => !/[…<]|^something/i.test(name))

test('each feature says which file to read first', () => {
  const features = files
    .filter(path =>
      /^(client|server)\/(?!(core|ui|boot|public|crm)\/)[\w-]+\/|^(client|server)\/crm\/[\w-]+\//.test(path),
    )
    .map(path =>
      path
        .split('/')
        .slice(0, path.includes('/crm/') ? 3 : 2)
        .join('/'),
    )
  const silent = [...new Set(features)].filter(feature => {
    const readme = `${feature}/README.md`
    return !there.has(readme) || !namedIn(readme).length
  })
  expect(silent).toEqual([])
})

test('what a README names is there', () => {
  const missing = files
    .filter(path => path.endsWith('/README.md'))
    .flatMap(readme =>
      namedIn(readme)
        .filter(name => !there.has(name) && !files.some(file => file.endsWith(`/${name.replace('../', '')}`)))
        .map(name => `${readme}: ${name}`),
    )
  expect(missing).toEqual([])
})

test('what an example in a comment imports is there', () => {
  const missing = files
    .filter(path => /\.tsx?$/.test(path))
    .flatMap(path =>
      [...readFileSync(path, 'utf8').matchAll(/^ *(?:\*|\/\/).*'#((?:client|server|common)\/.*?)'/gm)]
        .filter(([, imported]) => !there.has(imported))
        .map(([, imported]) => `${path}: ${imported}`),
    )
  expect(missing).toEqual([])
})
