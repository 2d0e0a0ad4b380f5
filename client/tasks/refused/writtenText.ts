import type { TaskEdit } from '#client/core/tasks/keptEdits.ts'
import { writtenFields } from '#client/core/tasks/useRefusedTaskEdits.ts'
import { toMentionPlainText } from '#common/people/mentions.ts'

/** The texts in a value: those of a checklist are its name and its items, those of custom fields their values. */
function textsIn(value: unknown, field = ''): string[] {
  if (typeof value === 'string') return /(^|_)(id|email)$/.test(field) || !value.trim() ? [] : [value]
  if (Array.isArray(value)) return value.flatMap(each => textsIn(each))
  if (!value || typeof value !== 'object') return []
  return Object.entries(value).flatMap(([key, each]) => textsIn(each, key))
}

/** What somebody has written in a change of a task, without what stood there before. */
export function writtenText({ patch, base_snapshot }: Pick<TaskEdit, 'patch' | 'base_snapshot'>) {
  const texts = writtenFields.flatMap(field => {
    const before = new Set(textsIn(base_snapshot[field]))
    return textsIn(patch[field]).filter(text => !before.has(text))
  })
  return toMentionPlainText([...new Set(texts)].join('\n'))
}
