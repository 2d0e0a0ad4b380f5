import { readFile } from 'node:fs/promises'
import { join } from 'node:path'
import type { FormElement, FormSchema } from '#common/forms/schema.ts'
import type { Queries } from '#server/core/database/database.ts'
import { findFile } from '#server/core/files/files.ts'

/** Puts the logos of workspaces into a form that is printed: its page can load nothing. Only they are open to everybody. */
export async function withLogos(schema: FormSchema, queries: Queries, folder: string): Promise<FormSchema> {
  async function embed(element: FormElement) {
    const [, key] = /^\/uploads\/([0-9a-f]{64})$/.exec((element.type === 'LOGO' && element.logoDataUrl) || '') ?? []
    const file = key && (await findFile(queries, key))
    if (!file || !file.isOpen || !file.type.startsWith('image/')) return element
    const bytes = await readFile(join(folder, file.key), 'base64').catch(() => '')
    return bytes ? { ...element, logoDataUrl: `data:${file.type};base64,${bytes}` } : element
  }
  const pages = schema.pages.map(async page => ({ ...page, elements: await Promise.all(page.elements.map(embed)) }))
  return { ...schema, pages: await Promise.all(pages) }
}
