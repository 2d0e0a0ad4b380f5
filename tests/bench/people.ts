import { openCalls } from '#tests/benchCalls.ts'
import { longestFrame, type Piece } from '#tests/openBench.ts'
import { seedCrowd } from '#tests/people.ts'

/** Opens the directory of 2,000 people with 50 roles and 300 teams, and looks for some of them. */
const measurePeople: Piece = async ({ server, database, visit, settle, count, report }) => {
  const people = count(2000)
  await seedCrowd(database, people)
  const call = openCalls(server.address, 'ada')
  const attempt = Date.now() // names are there once, also when it is measured again
  const role = { color: '#a855f7', preset: 'custom', permissions: {}, is_default: false }
  for (let at = 0; at < count(50); at++)
    await call('POST', '/functions/saveRole', { ...role, name: `Role ${at} ${attempt}` })
  for (let at = 0; at < count(300); at++) {
    const member_emails = Array.from({ length: 20 }, (_, each) => `person-${(at * 20 + each) % people}@example.com`)
    await call('POST', '/functions/createTeam', { name: `Team ${at} ${attempt}`, member_emails })
  }

  const page = await visit('/Members')
  const rows = page.getByRole('row')
  await rows.nth(5).waitFor()
  await settle(page)
  await page.addInitScript(() => {
    const look = () => {
      if (document.querySelector('tbody tr')) performance.mark('people')
      else requestAnimationFrame(look)
    }
    requestAnimationFrame(look)
  })
  await page.reload()
  await rows.nth(5).waitFor()
  const shown = await page.evaluate(() => {
    const [{ startTime } = { startTime: NaN }] = performance.getEntriesByName('people')
    const answers = performance.getEntriesByType('resource') as PerformanceResourceTiming[]
    const ends = answers
      .filter(({ name }) => /WorkspaceMembership|getMemberDirectory/.test(name))
      .map(({ responseEnd }) => responseEnd)
    // What the device has kept can show before any answer.
    const isKept = ends.length > 0 && ends.every(end => end >= startTime)
    return isKept ? 0 : startTime - Math.max(...ends.filter(end => end < startTime))
  })
  report('the directory of 2,000 people shows after the answer', shown, 'ms', { atMost: 100 })

  const search = page.getByRole('textbox', { name: 'Search people' }).or(page.getByRole('searchbox'))
  await search.first().click()
  const typing = await longestFrame(page, async () => {
    for (const letter of 'person-1') await page.keyboard.type(letter, { delay: 40 })
  })
  report('longest frame while somebody types in its search', typing, 'ms', { atMost: 50 })
}
export default measurePeople
