import { readFile } from 'node:fs/promises'
import { createRequire } from 'node:module'

const { resolve } = createRequire(import.meta.url)
const [rules] = Object.values(
  import.meta.glob<string>('/common/core/text/fonts.css', { query: '?raw', import: 'default', eager: true }),
)

/** The styles of our fonts, with the names of their files. */
export const fontRules = rules!

const known = new Map<string, Promise<Buffer>>()
/** The files are few, and each page would read them again. */
export function readFont(file: string) {
  const font = known.get(file) ?? readFile(resolve(file))
  known.set(file, font)
  font.catch(() => known.delete(file)) // the next page tries again
  return font
}
