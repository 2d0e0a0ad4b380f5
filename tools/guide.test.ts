import { spawnSync } from 'node:child_process'
import { existsSync, mkdirSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs'
import { dirname, join } from 'node:path'
import { expect, test } from 'vitest'
import { objection } from '#tools/boundaries.js'

// The guides show each thing as briefly as they can. Here their examples are made whole, as an editor would do it: what they use is
// imported from where it stands, and what they take for granted is declared. Then the compiler reads them all.

const guides = ['CONTRIBUTING.md', 'client/crm/README.md']
const folder = '.cache/guide'

/** What an example takes for granted: records beside the plants, and what the function has at hand that it is a part of. */
const around = `
import type { DragDropContext as Drag } from '@hello-pangea/dnd'
import type { ReactNode } from 'react'
import type { z as zod } from 'zod'
import type { ServerFunction, ServerFunctions } from '#common/core/functions.ts'
import type { ConnectionState } from '#common/connections/connectionState.ts'
import type { RecordOf, Records } from '#common/core/records.ts'
import type { Definition, SavedDefinition } from '#common/crm/configuration/definitions.ts'
import type { ConnectionRules } from '#server/connections/shared/connections.ts'
import type { Rule } from '#server/core/access.ts'
import type { StoredFile } from '#client/files/shared/storedFiles.ts'
import type { Changing, Registry } from '#server/core/feature.ts'
import type { Job } from '#server/core/jobs/jobs.ts'
import type { Shape } from '#server/core/records/rules.ts'

type Change<Input, Answer = unknown> = ServerFunction<Input, Answer, true>
interface Functions extends ServerFunctions {
  closeGarden: Change<{ garden_id: string }>
  orderPlant: Change<{ name: string }>
  shareGarden: Change<{ garden_id: string }>
  visitGarden: ServerFunction<{ token: string }, unknown>
  saveGreenhouse: Change<SavedDefinition<'CrmGreenhouse'>, RecordOf<'CrmGreenhouse'>>
}

declare global {
  const z: typeof zod
  const f: Registry<Functions>
  const c: Changing
  const t: (text: string, ...values: unknown[]) => string
  const textIn: (language: string) => typeof t
  const id: string
  const title: string
  const message: string
  const timeZone: string
  const account: string
  const workspace: string
  const workspaceId: string
  const path: string
  const token: string
  const plants: RecordOf<'Plant'>[]
  const rules: { fields: Shape<Records['Garden']>; parent: 'Workspace'; read: 'VIEW'; write: 'EDIT' }
  const orderPlant: (input: { name: string }) => Promise<unknown>
  const movePlant: (from: number, to: number) => void
  const drawPlant: (plant: RecordOf<'Plant'>) => ReactNode
  const loadMore: () => void
  const onClose: () => void
  const saveLabel: string
  const fields: ReactNode
  const today: string
  const now: string
  const input: { garden_id: zod.ZodString }
  const signedByStation: Rule<unknown>
  const noteRain: () => void
  const readRain: (station: RecordOf<'WeatherStation'>, key: object) => Promise<number>
  const tellOwner: ConnectionRules<'WeatherStation'>['closed']
  const countPlants: (group: string | undefined, c: unknown) => Promise<never>
  const thankGardener: Job<{ plant_id: string; author: string }>
  const DragDropContext: typeof Drag
}
declare module '#common/core/records.ts' {
  interface Records {
    Garden: {
      name: string
      gardener: string
      city?: string
      opened_on?: string
      closed_on?: string
      area?: number
      pictures?: StoredFile[]
    }
    PlantWish: { name: string }
    CrmGreenhouse: Definition & { is_heated: boolean }
    WeatherStation: ConnectionState & { name: string }
  }
}
declare module '#common/core/requests.ts' {
  interface RequestFamilies {
    PLANT: readonly [string, string, string]
  }
}
`

const config = {
  extends: '../../tsconfig.base.json',
  compilerOptions: {
    lib: ['es2023', 'dom', 'dom.iterable'],
    types: ['node', 'vite/client'],
    jsx: 'react-jsx',
    rootDir: '../..',
    paths: { '#*': ['./*', '../../*'] },
    composite: false,
    emitDeclarationOnly: false,
    noEmit: true,
    verbatimModuleSyntax: false,
    noUnusedLocals: false,
    noUnusedParameters: false,
  },
  include: ['.', '../../common/**/records.ts', '../../common/**/requests.ts'],
  references: ['common', 'server', 'client'].map(side => ({ path: `../../${side}` })),
}

/** An example that begins with its path is that file. Any other is a part of a function. */
function readExamples(guide: string) {
  const text = readFileSync(guide, 'utf8')
  return [...text.matchAll(/^```(tsx?)\n(.*?)^```/gms)].map(({ 1: extension, 2: code = '', index }) => {
    const line = text.slice(0, index).split('\n').length
    const path = /^\/\/ (\S+\.tsx?)\n/.exec(code)?.[1]
    if (path) return { guide, path, code, line }
    const side = extension === 'tsx' ? 'client' : 'server'
    return {
      guide,
      path: `${side}/${guides.indexOf(guide)}-line-${line}.${extension}`,
      code: `export async function example() {\n${code}}\n`,
      line: line - 1,
    }
  })
}

/** In which files each name is exported. */
function findExports(root: string) {
  const found = new Map<string, string[]>()
  for (const side of ['common', 'server', 'client'])
    for (const name of readdirSync(join(root, side), { recursive: true, encoding: 'utf8' }))
      if (/\.tsx?$/.test(name) && !name.includes('.test.'))
        for (const [, exported = ''] of readFileSync(join(root, side, name), 'utf8').matchAll(
          /^export (?:async )?(?:const|function|class|interface|type) (\w+)/gm,
        ))
          found.set(exported, [...(found.get(exported) ?? []), `${side}/${name}`])
  return found
}

const declared = around.slice(around.indexOf('declare global'))

/** Adds the imports that an example leaves out, on its first line: then the compiler still names the right one of the others. */
function completeImports({ path, code }: { path: string; code: string }, exported: Map<string, string[]>) {
  const own = new Set(
    [...`${declared}${code}`.matchAll(/\b(?:const|function|interface|import type|import) (\w+|\{[^}]*\})/g)].flatMap(
      ([, names]) => names!.match(/\w+/g) ?? [],
    ),
  )
  const used = new Set(code.replace(/\/\/.*|'[^']*'/g, '').match(/(?<![.\w])[a-zA-Z]\w*/g))
  const imports = [...used].flatMap(name => {
    const files = own.has(name) ? [] : (exported.get(name) ?? []).filter(file => !objection(path, file))
    const file = files.find(one => one.includes(`/${name}.ts`)) ?? files[0]
    return file ? `import { ${name} } from '#${file}';` : []
  })
  return imports.join('') + code
}

test('the examples of the guides compile', { timeout: 300_000 }, () => {
  rmSync(folder, { recursive: true, force: true })
  const write = (path: string, text: string) => {
    mkdirSync(dirname(join(folder, path)), { recursive: true })
    writeFileSync(join(folder, path), text)
  }
  const examples = guides.flatMap(readExamples)
  write('tsconfig.json', JSON.stringify(config))
  write('around.ts', around)
  for (const { path, code } of examples) write(path, code)
  const exported = findExports('.')
  for (const [name, files] of findExports(folder)) exported.set(name, files)
  for (const example of examples) {
    write(example.path, completeImports(example, exported))
    for (const [, page = ''] of example.code.matchAll(/import\('#(client\/plants\/.*?)'\)/g))
      if (!existsSync(join(folder, page))) write(page, 'export default () => null')
  }
  const { stdout } = spawnSync('npx', ['tsc', '-b', folder, '--pretty', 'false'], { encoding: 'utf8' })
  const problems = stdout.replace(/^.cache\/guide\/(.*)\((\d+),\d+\)/gm, (_, path, line) => {
    const example = examples.find(one => one.path === path)
    return example ? `${example.guide}:${example.line + Number(line)}` : path
  })
  expect(problems).toBe('')
})
