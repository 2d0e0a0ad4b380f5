import { unzipSync } from 'fflate'
import { expect, test } from 'vitest'
import { collectDroppedFiles, collectPastedFiles, hasDroppedFiles } from '#client/files/shared/chatFileTransfer.ts'

const tooLarge = 'Folder is too large to prepare in the browser. Upload a ZIP file instead.'

type Tree = { [name: string]: Tree | string }

/** A folder as browsers tell of it: its entries in parts, and an empty part at the end. */
function entryOf(name: string, content: Tree | string): object {
  if (typeof content === 'string')
    return { name, isFile: true, file: (found: (file: File) => void) => found(new File([content], name)) }
  const createReader = () => {
    const children = Object.entries(content).map(([name, content]) => entryOf(name, content))
    return { readEntries: (found: (part: object[]) => void) => found(children.splice(0, 100)) }
  }
  return { name, isDirectory: true, createReader }
}

const drop = (tree: Tree) => {
  const items = Object.entries(tree).map(([name, content]) => ({
    kind: 'file',
    getAsFile: () => new File([typeof content === 'string' ? content : ''], name),
    webkitGetAsEntry: () => entryOf(name, content),
  }))
  return { types: ['Files'], files: [], items } as unknown as DataTransfer
}

test('a dropped folder becomes one archive, between the files beside it', async () => {
  const reports = { 'a.txt': 'A', '2024': { 'b.txt': 'B' } }
  const files = await collectDroppedFiles(drop({ 'one.txt': '1', Reports: reports, 'two.txt': '2' }))
  expect(files.map(({ name }) => name)).toEqual(['one.txt', 'Reports.zip', 'two.txt'])
  const packed = unzipSync(new Uint8Array(await files[1]!.arrayBuffer()))
  const texts = Object.entries(packed).map(([path, bytes]) => [path, new TextDecoder().decode(bytes)])
  expect(Object.fromEntries(texts)).toEqual({
    'Reports/': '',
    'Reports/2024/': '',
    'Reports/a.txt': 'A',
    'Reports/2024/b.txt': 'B',
  })
})

const nested = (levels: number): Tree => (levels ? { folder: nested(levels - 1) } : {})
const many = (count: number) => Object.fromEntries(Array.from({ length: count }, (_, at) => [`${at}.txt`, '']))
test.each([
  ['1000 entries', { Folder: many(999) }, ['Folder.zip']],
  ['1001 entries', { Folder: many(1000) }, tooLarge],
  ['32 levels', { Folder: nested(32) }, ['Folder.zip']],
  ['33 levels', { Folder: nested(33) }, tooLarge],
  ['too many bytes in two folders', { One: { a: 'x'.repeat(60) }, Two: { b: 'x'.repeat(60) } }, tooLarge],
  ['a name that leads out of the archive', { Folder: { '..': 'x' } }, 'Invalid folder entry name'],
])('a folder with %s', async (_, tree, expected) => {
  const collected = collectDroppedFiles(drop(tree as Tree), { maxBytes: 100 }).then(
    files => files.map(({ name }) => name),
    ({ message }: Error) => message,
  )
  expect(await collected).toEqual(expected)
})

test('pasted files without a name get one', () => {
  const files = [
    new File([''], '', { type: 'image/png' }),
    new File([''], 'plan.pdf'),
    new File([''], '', { type: 'application/x-zip-compressed' }),
    new File([''], ''),
  ]
  const clipboard = { items: [], files } as unknown as DataTransfer
  expect(collectPastedFiles(clipboard, 7).map(({ name }) => name)).toEqual([
    'pasted-image-7.png',
    'plan.pdf',
    'pasted-file-7-3.xzipcompressed',
    'pasted-file-7-4.bin',
  ])
  expect([hasDroppedFiles(clipboard), hasDroppedFiles(null), hasDroppedFiles(drop({}))]).toEqual([true, false, true])
})
