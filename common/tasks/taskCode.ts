interface Place {
  id?: string
  name?: string | null
}

const plain = (text: string) =>
  text
    .normalize('NFKD')
    .replace(/[\u0300-\u036f]/g, '')
    .toUpperCase()
const lettersOf = (text: string) => plain(text).replace(/[^A-Z\d]/g, '')

/** Two or three letters for a space or a list: "WS" for "Web shop", "DES" for "Design". */
export function taskCodePrefix({ id = '', name }: Place, fallback = 'X') {
  const words = plain(name ?? '').match(/[A-Z\d]+/g) ?? []
  const letters = words.length > 1 ? words.map(word => word[0]).join('') : (words[0] ?? (lettersOf(id) || fallback))
  return letters.slice(0, 3).padEnd(2, 'X')
}

interface CodedTask {
  id: string
  task_code?: string | null
  task_number?: number | null
}

/** The short name of a task, such as WS-DES-4F09A1, by which people find it. */
export function formatTaskCode(
  { id, task_code, task_number }: CodedTask,
  { space, list }: { space?: Place | null; list?: Place | null } = {},
) {
  if (task_code?.trim()) return task_code.trim()
  const suffix =
    lettersOf(id).slice(-6) ||
    String(task_number ?? 1)
      .padStart(6, '0')
      .slice(-6)
  return `${taskCodePrefix(space ?? {}, 'SP')}-${taskCodePrefix(list ?? {}, 'LS')}-${suffix}`
}
