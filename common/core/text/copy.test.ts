import { readdirSync, readFileSync } from 'node:fs'
import { type ESTree, parseSync, Visitor } from 'vite'
import { expect, test } from 'vitest'

// Read by hand: one import for each of these files takes half a minute.
const files = ['client', 'common', 'server']
  .flatMap(folder => readdirSync(folder, { recursive: true, encoding: 'utf8' }).map(name => `/${folder}/${name}`))
  .filter(file => /\.tsx?$/.test(file) && !/\.test\.tsx?$|^\/client\/.*(\.kit|\/Kit)\.tsx$/.test(file))

/** Which argument of a call people read. Texts that `useText` says are known to the compiler. */
const readArguments: Record<string, number> = {
  localizeUiCopy: 0,
  localizeUiError: 0,
  localizeNonPersianCopy: 0,
  Refusal: 2,
  refusal: 2,
}
const readAttributes = ['alt', 'aria-label', 'label', 'placeholder', 'title']

const copy = new Map<string, { file: string; translations: string[] }>()
const translated = new Map<string, Map<string, string>>()
const literals = new Set<string>()
const read: { file: string; text: string }[] = []
const raw: string[] = []
/** What every `useText` knows, and what only those of one feature do. */
const common = new Set<string>()
const own: { file: string; text: string }[] = []

/** A literal text. What a template puts in becomes a slot, as in a `copy.ts`. */
function textOf(node: ESTree.Node | null | undefined) {
  if (node?.type === 'Literal' && typeof node.value === 'string') return node.value
  if (node?.type !== 'TemplateLiteral') return
  return node.quasis.map(({ value }, at) => (at ? `{${at - 1}}` : '') + value.cooked).join('')
}

for (const file of files) {
  const code = readFileSync(`.${file}`, 'utf8')
  const isCopy = file.endsWith('/copy.ts') || (file.endsWith('Copy.ts') && /(defineCopy|keepTexts)\(\{/.test(code))
  const isErrors = /^\/client\/.*\/errors\.ts$/.test(file)
  const noteLiteral = (node: ESTree.StringLiteral | ESTree.TemplateLiteral) => {
    const text = textOf(node)!
    if (!isCopy) literals.add(text)
    if (isErrors && text.includes(' ')) read.push({ file, text })
  }
  const noteRaw = (text = '') => {
    if (/\p{L}/u.test(text.replace(/&\w+;/g, ''))) raw.push(`${file}: ${text.trim()}`)
  }
  const noteCall = ({ callee, arguments: given }: ESTree.CallExpression | ESTree.NewExpression) => {
    const text = callee.type === 'Identifier' && textOf(given[readArguments[callee.name] ?? Infinity])
    if (text && text !== '{0}') read.push({ file, text })
  }
  new Visitor({
    Property({ key, value }) {
      const english = key.type === 'Identifier' ? key.name : textOf(key)
      if (!isCopy || !english || value.type !== 'ArrayExpression') return
      const [persian = '', turkish = '', meaning] = value.elements.map(element => textOf(element))
      copy.set(english, { file, translations: [persian, turkish] })
      if (file.endsWith('/commonCopy.ts')) common.add(english)
      else if (file.startsWith('/client/') && !meaning) own.push({ file, text: english })
      const name = meaning ? `${english} (${meaning})` : english
      translated.set(name, (translated.get(name) ?? new Map<string, string>()).set(`${persian} · ${turkish}`, file))
    },
    Literal: node => typeof node.value === 'string' && noteLiteral(node as ESTree.StringLiteral),
    TemplateLiteral: noteLiteral,
    JSXText: ({ value }) => noteRaw(value),
    JSXAttribute({ name, value }) {
      if (name.type === 'JSXIdentifier' && readAttributes.includes(name.name)) noteRaw(textOf(value))
    },
    CallExpression: noteCall,
    NewExpression: noteCall,
  }).visit(parseSync(file, code).program)
}

test('screens say their texts with useText', () => {
  expect(raw).toEqual([])
})

test('whatever people read is there in Persian and in Turkish', () => {
  expect(read.filter(({ text }) => !copy.has(text)).map(({ file, text }) => `${file}: ${text}`)).toEqual([])
})

test('a text says the same everywhere, unless it says what else it means', () => {
  const various = [...translated].filter(([, versions]) => versions.size > 1)
  expect(various.map(([english, versions]) => [english, ...versions].join('\n'))).toEqual([])
})

test('common words are translated once', () => {
  expect(own.filter(({ text }) => common.has(text))).toEqual([])
})

test('what five features say stands in commonCopy.ts', () => {
  const features = new Map<string, Set<string>>()
  for (const { file, text } of own)
    features.set(text, (features.get(text) ?? new Set<string>()).add(file.split('/')[2]!))
  expect([...features].flatMap(([text, { size }]) => (size < 5 ? [] : text))).toEqual([])
})

test('translations have the slots of their English text', () => {
  const slotsOf = (text: string) => [...new Set(text.match(/\{\d\}/g))].sort().join()
  const wrong = [...copy].filter(([english, { translations }]) => {
    const wanted = slotsOf(english.replace(/(?<=\p{L})\{\d\}/gu, '')) // not the ending of a plural: "task{1}"
    return translations.some(text => !text || slotsOf(text) !== wanted)
  })
  expect(wrong.map(([english, { file }]) => `${file}: ${english}`)).toEqual([])
})

test('nothing is translated that nobody says', () => {
  const inOldRecords = new Set(['The lead was disqualified.'])
  const isSaid = (english: string) => literals.has(english) || inOldRecords.has(english)
  const unsaid = [...copy].filter(([english, { file }]) => !isSaid(english) && !file.endsWith('/commonCopy.ts'))
  expect(unsaid.map(([english, { file }]) => `${file}: ${english}`)).toEqual([])
})
