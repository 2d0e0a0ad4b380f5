import { addDays, toDayKey } from '#common/core/days.ts'
import { longestFrame, type Piece } from '#tests/openBench.ts'
import { taskEdit } from '#tests/taskEdit.ts'

/** Shows a list of 10,000 tasks as a table, and as views that tell who has how much to do, what has happened and where. */
const measureInsight: Piece = async ({ database, visit, settle, count, report }) => {
  const today = toDayKey(new Date())
  await database.query(
    `update record set keys = array['is_on_map:true'], doc = doc || jsonb_build_object(
        'start_date', $1::text, 'due_date', $2::text, 'time_estimate_minutes', 60, 'is_on_map', true,
        'assignee_email', 'person', 'assignee_emails', jsonb_build_array('person-' || random(0, 40) || '@example.com'),
        'location', jsonb_build_object('lat', 35 + random(), 'lng', 51 + random()))
      where parent = 'list-1' and kind = 'Task'`,
    [today, addDays(today, 9)],
  )
  const page = await visit('/ListView?list_id=list-1&view=table')
  await page.locator('.row-grid .row-table-row').first().waitFor()
  await settle(page)
  await page.locator('.row-table-row').nth(5).hover()
  const scrolls = await longestFrame(page, async () => {
    for (let turn = 0; turn < count(60); turn++) {
      await page.mouse.wheel(turn % 3 ? 0 : 200, count(3000))
      await page.waitForTimeout(30)
    }
  })
  report('longest frame while a table of 10,000 tasks scrolls both ways', scrolls, 'ms', { atMost: 33 })

  const headers = { authorization: 'Bearer ada', 'x-workspace-id': 'workspace' }
  await page.request.post('/api/tasks/task-40/edits', { headers, data: taskEdit({ priority: 'high' }) })
  const shown = { WORKLOAD: '.insight-person', ACTIVITY: '.insight-feed li', MAP: '.leaflet-marker-icon' }
  for (const [type, first] of Object.entries(shown)) {
    const view = {
      workspace_id: 'workspace',
      scope_type: 'LIST',
      scope_id: 'list-1',
      type,
      name: type,
      config_json: {},
    }
    const answer = await page.request.post('/api/functions/createView', { headers, data: view })
    const { data } = (await answer.json()) as { data: { view: { id: string } } }
    await page.goto('/Inbox')
    await settle(page)
    const start = performance.now()
    await page.evaluate(path => {
      history.pushState({}, '', path)
      dispatchEvent(new PopStateEvent('popstate', { state: {} }))
    }, `/ViewPage?view_id=${data.view.id}`)
    await page.locator(first).first().waitFor()
    report(`the ${type.toLowerCase()} of 10,000 tasks opens`, performance.now() - start, 'ms')
  }
}
export default measureInsight
