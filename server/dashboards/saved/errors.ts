import { refusal } from '#server/core/errors.ts'

export const dashboardFull = refusal(
  409,
  'DASHBOARD_FULL',
  'A dashboard can have {0} widgets at most. Delete one first.',
)
