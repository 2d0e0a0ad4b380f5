import '#server/dashboards/saved/copy.ts'
import { refusal } from '#server/core/errors.ts'

export const dashboardFull = refusal(
  409,
  'DASHBOARD_FULL',
  'A dashboard can have {0} widgets at most. Delete one first.',
)
export const tooManyDashboards = refusal(
  409,
  'TOO_MANY_DASHBOARDS',
  'There is room for {0} of these. Delete one first.',
)
