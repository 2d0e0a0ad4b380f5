import '#client/core/tasks/copy.ts'

const messages = {
  TASK_EDIT_SESSION_REQUIRED: 'Sign in to preserve and save this task change.',
  TASK_EDIT_ID_REQUIRED: 'Open the task before saving its changes.',
  TASK_EDIT_REVIEW_REQUIRED: 'Your task change is retained. Review its current access and try again.',
  TASK_EDIT_CONFLICT: 'Both versions are preserved in Conflict Center. Review the task changes before continuing.',
  TASK_DRAFT_STORAGE_FULL: 'This draft is only available in the open page. Save it before closing or reloading.',
}

/** Where the device keeps nothing, the page has to stay open. */
const messagesUnlessDurable: Partial<typeof messages> = {
  TASK_EDIT_REVIEW_REQUIRED:
    'This task change could not be saved. Keep this page open, check your access and try again.',
}

interface Details {
  /** Whether the device keeps the edit. */
  durable?: boolean
  cause?: unknown
  conflictId?: string | null
  workspaceId?: string
  task?: object | null
}

export function taskEditError(code: keyof typeof messages, details: Details = {}) {
  const message = (details.durable === false && messagesUnlessDurable[code]) || messages[code]
  return Object.assign(new Error(message), { code, ...details })
}
