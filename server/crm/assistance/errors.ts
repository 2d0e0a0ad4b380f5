import '#server/crm/assistance/copy.ts'
import { refusal } from '#server/core/errors.ts'

export const sourcesChanged = refusal(409, 'CRM_SOURCES_CHANGED', 'Original sources changed. Review again.')
