import { z } from 'zod'
import { FIRST_DASHBOARD_NAME } from '#common/dashboards/saved/firstDashboard.ts'
import * as functions from '#common/dashboards/saved/functions.ts'
import {
  isWidgetQuery,
  WIDGET_METRICS,
  WIDGET_SOURCES,
  WIDGET_TYPES,
  type WidgetType,
} from '#common/dashboards/saved/widgetQuery.ts'
import { may, member, on } from '#server/core/access.ts'
import { waitForTurn } from '#server/core/database/waitForTurn.ts'
import { forbidden } from '#server/core/errors.ts'
import { type Followed, feature } from '#server/core/feature.ts'
import { day, timeZone } from '#server/core/inputs.ts'
import { fixedId } from '#server/core/records/fixedId.ts'
import { dashboardFull, tooManyDashboards } from '#server/dashboards/saved/errors.ts'
import { readWidgetResult } from '#server/dashboards/saved/readWidgetResult.ts'

/** Whoever opens a dashboard has all of them counted. */
const MOST_WIDGETS = 100
/** Of the CRM: so many a list shows. */
const MOST_DASHBOARDS = 500

const word = z.string().max(50)
const query_json = z
  .object({
    entity: z.enum(WIDGET_SOURCES),
    metric: z.object({ type: z.enum(WIDGET_METRICS) }),
    currency: z
      .string()
      .regex(/^[A-Z]{3}$/)
      .optional(),
    groupBy: z
      .array(z.object({ field: word }))
      .max(1)
      .optional(),
    status: word.optional(),
    dateField: word.optional(),
    from: day.optional(),
    until: day.optional(),
    limit: z.int().min(1).max(50).optional(),
  })
  .refine(isWidgetQuery, 'There is no such figure.')
const widget = { type: z.enum(WIDGET_TYPES), title: z.string().trim().min(1).max(200), query_json }

export default feature(functions, f => {
  f.record('Dashboard', {
    fields: {
      name: z.string().trim().min(1).max(200),
      source_type: z.string().max(50).optional(),
      scope_type: z.string().max(50).optional(),
    },
    parent: 'Workspace',
    read: 'VIEW',
    readFromOutside: 'MANAGE',
    write: 'SYSTEM',
    asks: { permission: 'crm.access', of: ({ source_type }) => source_type === 'CRM' },
    search: ['name'],
    found: ({ name, source_type }) => ({ kind: 'dashboard', title: name, record_kind: source_type }),
    sample: { source_type: 'CRM' },
  })
  f.record('DashboardWidget', {
    fields: { dashboard_id: z.string(), ...widget },
    parent: 'Dashboard',
    read: 'VIEW',
    readFromOutside: 'MANAGE',
    // Whoever has added one takes it away again.
    write: { own: 'VIEW' },
  })

  f.follow('DashboardWidget', async (changes, c) => {
    const isAdded = ({ action }: Followed) => action !== 'deleted'
    const filled = new Map(changes.filter(isAdded).map(({ parents, workspaceId }) => [parents[0]!, workspaceId]))
    for (const [dashboard_id, workspace] of filled) {
      await waitForTurn(c.queries, `widgets of ${dashboard_id}`)
      const search = { query: { dashboard_id }, limit: MOST_WIDGETS + 1 }
      const { length } = await c.systemIn(workspace).list('DashboardWidget', search)
      if (length > MOST_WIDGETS) throw dashboardFull(MOST_WIDGETS)
    }
  })

  // Each workspace begins with one: see `firstWidgets`.
  f.follow('Workspace', async (changes, c) => {
    for (const { id, action } of changes) {
      if (action !== 'created') continue
      const here = c.systemIn(id)
      const { id: dashboard_id } = await here.create('Dashboard', {
        id: fixedId(id, 'dashboard'),
        name: FIRST_DASHBOARD_NAME,
      })
      // Of those that are made in the same moment, the one with the last id stands first.
      for (const [at, each] of firstWidgets.entries())
        await here.create('DashboardWidget', { id: fixedId(dashboard_id, `${at}`), dashboard_id, ...each })
    }
  })

  f.function(
    'runWidget',
    { input: { widget_id: z.string(), timeZone }, access: on('DashboardWidget', 'widget_id', 'VIEW') },
    async ({ widget_id, timeZone }, c) =>
      readWidgetResult((await c.get('DashboardWidget', widget_id)).query_json, timeZone, c),
  )
  f.function('runAnalytics', { input: { query_json, timeZone }, access: member }, ({ query_json, timeZone }, c) =>
    readWidgetResult(query_json, timeZone, c),
  )
  f.function(
    'createDashboard',
    {
      input: { name: z.string().trim().min(1).max(120), source_type: z.literal('CRM') },
      access: may('crm.access'),
      once: 'DASHBOARD',
    },
    async (input, c) => {
      await waitForTurn(c.queries, `dashboards of ${c.caller.workspace}`)
      const { length } = await c.asSystem.list('Dashboard', { limit: MOST_DASHBOARDS })
      if (length >= MOST_DASHBOARDS) throw tooManyDashboards(MOST_DASHBOARDS)
      return { dashboard: await c.asSystem.create('Dashboard', input) }
    },
  )
  f.function(
    'createWidget',
    {
      input: { dashboard_id: z.string(), ...widget },
      access: on('Dashboard', 'dashboard_id', 'VIEW'),
      once: 'DASHBOARD_WIDGET',
    },
    async (input, c) => ({ widget: await c.create('DashboardWidget', input) }),
  )
  f.function(
    'deleteDashboard',
    { input: { dashboard_id: z.string() }, access: [may('crm.access'), on('Dashboard', 'dashboard_id', 'VIEW')] },
    async ({ dashboard_id }, c) => {
      const { created_by, source_type } = await c.get('Dashboard', dashboard_id)
      const isTheirs = created_by === c.caller.email || c.caller.standing === 'MANAGE'
      if (source_type !== 'CRM' || !isTheirs) throw forbidden()
      await c.asSystem.remove('Dashboard', dashboard_id)
      return { dashboard_id }
    },
  )
})

const openTasksBy = (field: string, title: string, type: WidgetType) => ({
  type,
  title,
  query_json: {
    entity: 'TASK' as const,
    metric: { type: 'COUNT' as const },
    groupBy: [{ field }],
    status: 'open' as const,
  },
})

/** The last one stands first on the page. Screens translate their titles. */
const firstWidgets = [
  openTasksBy('assignee_emails', 'Tasks by person', 'BAR_CHART'),
  openTasksBy('priority', 'Tasks by priority', 'PIE_CHART'),
  openTasksBy('status', 'Tasks by status', 'PIE_CHART'),
]
