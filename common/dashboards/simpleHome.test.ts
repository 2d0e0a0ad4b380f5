import { expect, test } from 'vitest'
import { effectiveWidgetSize, type PinSource } from '#common/dashboards/simple/widgets.ts'
import {
  applySourceRecords,
  availableHomeWidgets,
  dashboardPinEntry,
  dashboardWidgetLink,
  isSameDashboardPin,
  pinSourceScope,
} from '#common/dashboards/simpleHome.ts'

const counts = { source: 'tasks', measure: 'count', group: 'status', name: 'Open' }

test.each<[PinSource, PinSource, boolean]>([
  [{ chart: counts }, { chart: { ...counts, display: 'auto' } }, true],
  [{ chart: { ...counts, id: '1' } }, { chart: { id: '1' } }, true],
  [{ chart: counts }, { chart: { ...counts, group: 'priority' } }, false],
  [{ chart: 'my-status-mix' }, { chart: 'my-status-mix', project: 'garden' }, false],
  [{ report: { kind: 'team' } }, { report: { kind: 'team', focus: 'tasks' } }, false],
  [{ report: { id: '1', kind: 'team' } }, { report: { kind: 'member' }, libraryId: '1' }, true],
  [{ report: { kind: 'team' } }, { chart: counts }, false],
])('%j and %j show the same: %s', (one, other, expected) => {
  expect(isSameDashboardPin(one, other)).toBe(expected)
})

test.each<[PinSource, string]>([
  [{ savedWidget: { app: 'crm', widgetId: '1', dashboardId: 'sales' } }, 'CRM?section=reports&dashboard=sales'],
  [{ savedWidget: { app: 'home', widgetId: '1', dashboardId: 'a b' } }, 'DashboardView?id=a%20b'],
  [{ report: { kind: 'team' } }, 'Reports?workspace_id=studio&slide=home&pin=7'],
  [
    { chart: 'planning-health', project: 'garden' },
    'Reports?workspace_id=studio&planning=1&p_view=health&p_location=list%3Agarden',
  ],
  [{ chart: 'meeting-load' }, 'Meet'],
  [{ chart: 'calendar-mix' }, 'Calendar'],
  [{ chart: 'my-status-mix' }, 'Reports?workspace_id=studio'],
])('%j leads to %s', (source, expected) => {
  const place = { workspace: { id: 'studio' }, slide: { id: 'home' } }
  expect(dashboardWidgetLink({ ...dashboardPinEntry(source), id: '7' }, place)).toBe(expected)
})

test('a chart that was changed shows so on every page that has it', () => {
  const pin = dashboardPinEntry({ title: 'Work', chart: counts })
  expect(dashboardPinEntry({ title: 'Work', chart: counts }).id).not.toBe(pin.id) // which may show something else by now
  const records = [
    { scope: 'dashboard-studio', revision: 1, value: { pages: [{ widgets: [pin] }] } },
    { scope: 'app-layout-studio:crm', revision: 1, value: { widgets: [pin] } },
    { scope: 'dashboard-other', revision: 1, value: { pages: [{ widgets: [pin] }] } },
    { scope: pinSourceScope('studio', pin), revision: 2, value: { title: 'Done', chart: { id: 'new' } } },
  ]
  const [pages, layout, other] = applySourceRecords(records).map(({ value }) => JSON.stringify(value))
  for (const text of [pages, layout]) expect(text).toContain('"title":"Done"')
  expect(other).toContain('"title":"Work"')
})

test('on a phone, a new chart takes the whole width', () => {
  const pin = dashboardPinEntry({ title: 'Work', chart: counts })
  expect(effectiveWidgetSize(pin, true)).toEqual({ width: 2, height: 2 })
  expect(effectiveWidgetSize(pin, false)).toEqual({ width: 1, height: 2 })
})

test('whoever may use no application keeps the clock', () => {
  const access = { workspace: { id: 'studio' }, isAppVisible: () => true, canAccessApp: () => false }
  expect(availableHomeWidgets(access as unknown as Parameters<typeof availableHomeWidgets>[0])).toEqual(['clock'])
})
