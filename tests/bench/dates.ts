import type { Page } from 'playwright-core'
import { longestFrame, type Piece } from '#tests/openBench.ts'

/** Chooses another view of a list. Answers how long its first tasks take to show after the server has sent them. */
async function showAs(page: Page, view: string, first: string) {
  await page.getByRole('button', { name: /^View:/ }).click()
  return page.getByRole('menuitemradio', { name: view }).evaluate(async (option, first) => {
    performance.clearResourceTimings()
    ;(option as HTMLElement).click()
    while (!document.querySelector(first)) await new Promise(requestAnimationFrame)
    const shown = performance.now()
    await new Promise(resolve => setTimeout(resolve, 500)) // the browser tells of requests a little later
    const requests = performance.getEntriesByType('resource') as PerformanceResourceTiming[]
    return shown - requests.find(({ name }) => name.endsWith('/entities/Task/filter'))!.responseEnd
  }, first)
}

/** To look for it by its role would take longer than what is measured. */
const press = (page: Page, label: string) =>
  page.evaluate(label => document.querySelector<HTMLElement>(`[aria-label="${label}"]`)!.click(), label)

/** Shows a list of 10,000 tasks as a Gantt chart and as a calendar, and looks around in both. */
const measureDates: Piece = async ({ database, visit, settle, count, report }) => {
  await database.query(
    `update record set doc = doc || jsonb_build_object(
        'start_date', to_char(current_date + days - 3, 'YYYY-MM-DD'), 'due_date', to_char(current_date + days, 'YYYY-MM-DD'))
      from (select id task, (row_number() over ())::int % 180 - 90 days from record where parent = 'list-1' and kind = 'Task') t
      where id = task`,
  )
  const page = await visit('/ListView?list_id=list-1')
  await settle(page)
  const gantt = await showAs(page, 'Gantt', '.gantt-row')
  report("10,000 tasks show as a Gantt chart after the server's answer", gantt, 'ms', { atMost: 150 })
  const scroll = async () => {
    for (let turn = 0; turn < count(60); turn++) {
      await page.mouse.wheel(0, 3000)
      await page.waitForTimeout(30)
    }
  }
  await page.locator('.gantt-row').nth(3).hover()
  report('… longest frame while scrolling, and more of them arrive', await longestFrame(page, scroll), 'ms', {
    atMost: 50,
  })
  await settle(page)
  report('… when all are there', await longestFrame(page, scroll), 'ms', { atMost: 50 })
  report('… longest frame while another month comes', await longestFrame(page, () => press(page, 'Later period')), 'ms')

  const calendar = await showAs(page, 'Calendar', '.month-task')
  report("… as a calendar after the server's answer", calendar, 'ms', { atMost: 150 })
  await page.locator('.month-task').first().hover()
  report('… longest frame while scrolling', await longestFrame(page, scroll), 'ms', { atMost: 50 })
  report('… longest frame while another month comes', await longestFrame(page, () => press(page, 'Next month')), 'ms')

  // What is measured next wants its list back.
  await page.getByRole('button', { name: /^View:/ }).click()
  const saved = page.waitForResponse(/preferences/)
  await page.getByRole('menuitemradio', { name: 'List' }).click()
  await saved
}
export default measureDates
