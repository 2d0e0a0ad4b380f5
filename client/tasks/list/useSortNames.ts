import { useText } from '#client/tasks/copy.ts'

/** What tasks are sorted by, as people read it, in the order of menus. */
export function useSortNames() {
  const t = useText()
  return new Map<string, string>([
    ['created', t('Created')],
    ['name', t('Name')],
    ['updated', t('Updated')],
    ['assignee', t('Assignee')],
    ['due', t('Due date')],
    ['priority', t('Priority')],
    ['status', t('Status')],
    ['comments', t('Comments')],
    ['files', t('Files')],
  ])
}
