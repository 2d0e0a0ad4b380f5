import { shorten } from '#common/core/text/plainText.ts'
import type { Checklist, ChecklistItem } from '#common/tasks/records.ts'
import {
  firstOf,
  isFields,
  type Notation,
  parseImportEmail,
  parseImportList,
  parseImportMoment,
  textOf,
} from '#common/transfer/importValues.ts'

/** On what an import has made. */
export const CSV_SOURCE = 'workspace_csv_import'

export interface ImportedAttachment {
  id: string
  file_name: string
  /** A web address, or empty. Any other could name somebody's stored file. */
  file_url: string
  file_type?: string
  size?: number
  source_import: string
}

const webAddress = (value: unknown) => /^https?:\/\/[^\s"<>]+$/i.exec(textOf(value))?.[0] ?? ''

function lastPart(url: string) {
  const part = /^https?:\/\/[^/?#]+[^?#]*\/([^/?#]+)/i.exec(url)?.[1] ?? ''
  try {
    return decodeURIComponent(part)
  } catch {
    return part
  }
}

/** Some tables only say how many files a task has. */
export const isFileCount = (cell: string) => /^\s*\d+\s*$/.test(cell)

function toImportedAttachment(value: unknown, at: number): ImportedAttachment | null {
  const isText = typeof value === 'string' && !!value.trim() && !isFileCount(value)
  if (!isText && !isFields(value)) return null
  const said = isFields(value) ? value : { url: value, ...(!webAddress(value) && { name: value }) }
  const file_url = webAddress(firstOf(said, 'file_url', 'url', 'href', 'download_url', 'external_url', 'link'))
  const name = textOf(firstOf(said, 'file_name', 'filename', 'title', 'name'))
  const file_type = textOf(firstOf(said, 'file_type', 'type', 'mime_type'))
  const size = Number(firstOf(said, 'size', 'file_size') ?? NaN)
  return {
    id: `imported-${at + 1}`,
    file_name: shorten(name || lastPart(file_url) || 'Imported attachment', 300),
    file_url,
    ...(file_type && { file_type: file_type.slice(0, 100) }),
    ...(size >= 0 && { size }),
    source_import: CSV_SOURCE,
  }
}

export interface ImportedComment {
  content: string
  /** Empty where only a name is known, or nothing. */
  user_email: string
  author_name: string
  created_date: string | null
  attachments: ImportedAttachment[]
  /** Its place in the cell, counted from 1. */
  source_comment_index: number
}

function toImportedComment(value: unknown, at: number, notation: Notation): ImportedComment | null {
  const said = isFields(value) ? value : { content: value }
  const content = textOf(firstOf(said, 'content', 'text', 'comment', 'comment_text', 'plain_text', 'message', 'body'))
  if (!content) return null
  const author = firstOf(said, 'user_email', 'author_email', 'email', 'by', 'author', 'user', 'username', 'name')
  const date = firstOf(said, 'created_date', 'created_at', 'date_created', 'created', 'date', 'timestamp')
  return {
    content,
    user_email: parseImportEmail(author),
    author_name: textOf(author),
    created_date: parseImportMoment(date, notation)?.toISOString() ?? null,
    attachments: readAttachments(firstOf(said, 'attachments', 'files')),
    source_comment_index: at + 1,
  }
}

const doneMark = /^\[(x| )\]\s*/i

function toChecklistItem(value: unknown): Omit<ChecklistItem, 'id'> | null {
  const said = isFields(value) ? value : { text: value }
  const written = textOf(firstOf(said, 'text', 'name', 'title', 'content'))
  const text = written.replace(doneMark, '')
  if (!text) return null
  const done = firstOf(said, 'done', 'resolved', 'completed', 'checked', 'is_completed') ?? /^\[x\]/i.test(written)
  return { text, done: done === true || /^(true|yes|1|done)$/i.test(textOf(done)) }
}

function toImportedChecklist(value: unknown, at: number): Checklist | null {
  const said = isFields(value) ? value : {}
  const listed = Array.isArray(value) ? value : (said.items ?? said.children)
  const items = (Array.isArray(listed) ? listed : []).flatMap(item => toChecklistItem(item) ?? [])
  // What lists nothing is a single item itself.
  if (!items.length && !Array.isArray(value)) items.push(...[toChecklistItem(value) ?? []].flat())
  if (!items.length) return null
  const id = textOf(said.id) || `checklist-${at + 1}`
  const name = textOf(firstOf(said, 'name', 'title')) || `Checklist ${at + 1}`
  return { id, name, items: items.map((item, place) => ({ id: `${id}-${place + 1}`, ...item })) }
}

const each = <Part>(cell: unknown, read: (value: unknown, at: number) => Part | null) =>
  parseImportList(cell).flatMap((value, at) => read(value, at) ?? [])

export const readAttachments = (cell: unknown) => each(cell, toImportedAttachment)
export const readComments = (cell: unknown, notation: Notation = { timeZone: 'UTC' }) =>
  each(cell, (value, at) => toImportedComment(value, at, notation))

/** Some programs write checklists as `{ "To pack": ["Tent", "Rope"] }`. */
export const readChecklists = (cell: unknown) =>
  each(
    parseImportList(cell).flatMap(value =>
      isFields(value) && Object.values(value).every(Array.isArray) && !value.items && !value.children
        ? Object.entries(value).map(([name, items]) => ({ name, items }))
        : [value],
    ),
    toImportedChecklist,
  )
