import type { FocusExceptionKind, FocusExceptionReason } from '#common/focus/focusRules.ts'

export const kindNames = {
  people: 'People',
  tasks: 'Tasks',
  lists: 'Lists',
  conversations: 'Conversations',
  apps: 'Apps',
} as const satisfies Record<FocusExceptionKind, string>

/** By which kind of exception something was let through. */
export const reasonNames = {
  person: kindNames.people,
  'repeat-call': 'Repeated calls',
  task: kindNames.tasks,
  list: kindNames.lists,
  conversation: kindNames.conversations,
  app: kindNames.apps,
} as const satisfies Record<FocusExceptionReason, string>
