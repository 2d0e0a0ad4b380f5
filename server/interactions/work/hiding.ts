import type { RecordOf } from '#common/core/records.ts'

/** So a task is kept from people of both sides until somebody has decided about it. What people close to others themselves looks different. */
export const hiding = { entity_type: 'Task', access_level: 'NONE', source: 'interaction' } as const

export const isHiding = ({ entity_type, access_level, source }: RecordOf<'EntityAccess'>) =>
  entity_type === hiding.entity_type && access_level === hiding.access_level && source === hiding.source
