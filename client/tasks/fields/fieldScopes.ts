import type { useText } from '#client/tasks/fields/copy.ts'
import type { CustomFieldScope } from '#common/fields/records.ts'

type Say = ReturnType<typeof useText>

/** Where a field of each scope shows, as people choose it. */
export const customFieldScopeCopy = (
  t: Say,
): Record<CustomFieldScope, { label: string; short: string; text: string }> => ({
  workspace: {
    label: t('Everywhere in this workspace'),
    short: t('Workspace'),
    text: t('Shows on every space, every list, and every task in this workspace.'),
  },
  space: {
    label: t('All task lists in this space'),
    short: t('Space'),
    text: t('Shows on every list and every task inside this space.'),
  },
  list: {
    label: t('Only this task list'),
    short: t('List'),
    text: t('Shows on all tasks inside the current list.'),
  },
  personal: {
    label: t('Personal List'),
    short: t('Personal List'),
    text: t('Shows only on your Personal List tasks and subtasks.'),
  },
  task: {
    label: t('This task and subtasks'),
    short: t('Task'),
    text: t('Shows on this task and also on subtasks inside it.'),
  },
})
