import '#server/crm/commercial/paper/copy.ts'
import { refusal } from '#server/core/errors.ts'

export const noLogo = refusal(400, 'CRM_NO_LOGO', 'This is no picture that can stand on paper.')
export const taskClosed = refusal(409, 'CRM_TASK_CLOSED', 'Choose a task whose files you may add to.')
export const templateGone = refusal(
  409,
  'CRM_TEMPLATE_GONE',
  'This template has not been approved, or is no longer in use.',
)
export const tooManyBreaks = refusal(400, 'CRM_PAGE_BREAKS', 'A template has up to {0} page breaks.')
