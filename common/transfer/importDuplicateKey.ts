import type { TaskFields } from '#common/tasks/records.ts'

const plain = (text: unknown) =>
  typeof text === 'string' ? text.normalize('NFKC').trim().replace(/\s+/g, ' ').toLowerCase() : ''

type Known = Pick<Partial<TaskFields>, 'title' | 'name' | 'due_date' | 'start_date' | 'list_id'>

/** Tasks without an id of their own are the same if they have the same list, title and day. Empty: nothing tells. */
export function importDuplicateKey({ list_id, title, name, due_date, start_date }: Known) {
  const [list, words] = [list_id?.trim(), plain(title || name)]
  if (!list || !words) return ''
  return [list, words, (due_date || start_date)?.slice(0, 10) ?? 'no-date'].join('::')
}
