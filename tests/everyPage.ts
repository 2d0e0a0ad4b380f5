import type { Page } from 'playwright-core'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { newSeries } from '#common/office/numbering.ts'
import { newUnit } from '#common/office/units.ts'
import { findBarriers } from '#tests/accessibility.ts'
import { openServer, type Server, type View } from '#tests/app.ts'
import { findSmallFields } from '#tests/findSmallFields.ts'
import { ask, openVisit } from '#tests/journey.ts'
import { makeFilm } from '#tests/makeFilm.ts'
import { sideBySide } from '#tests/sideBySide.ts'
import { chooseView } from '#tests/simpleView.ts'
import { taskEdit } from '#tests/taskEdit.ts'

/** All that there are, and will be. The kit has a journey of its own, the simple view a test, and settings open one by one. */
const pages = Object.keys(
  import.meta.glob(['../client/{*,crm/*,dashboards/*,documents/*,email/*}/pages/*.tsx', '!**/*.{test,kit}.tsx']),
)
  .map(file => /(\w+)\.tsx$/.exec(file)![1]!)
  .filter(name => !['Kit', 'SimpleDashboard', 'WorkspaceSettings'].includes(name))

const sections = Object.values(
  import.meta.glob<string>('../client/**/*.workspace.ts', { query: '?raw', import: 'default', eager: true }),
).map(text => /key: '(\w+)'/.exec(text)![1]!)

/** So much may a page move while it loads, as browsers measure it. */
const MOST_SHIFT = 0.05

interface Shift extends PerformanceEntry {
  value: number
  sources: { node?: Node; previousRect: DOMRect; currentRect: DOMRect }[]
}

/** Notes in the page what moves in it. */
function followShifts() {
  const shifts: [number, string][] = []
  Object.assign(window, { shifts })
  // What lies behind an open task may move: nobody sees it.
  const isCovered = ({ node }: Shift['sources'][number]) =>
    !!(node instanceof Element ? node : node?.parentElement)?.closest('[inert], [aria-hidden="true"]')
  const areaOf = (sources: Shift['sources']) =>
    sources.reduce((sum, { previousRect: { width, height }, currentRect }) => {
      return sum + width * height + currentRect.width * currentRect.height
    }, 0)
  new PerformanceObserver(list => {
    for (const { value: whole, sources: all } of list.getEntries() as Shift[]) {
      const sources = all.filter(source => !isCovered(source))
      const value = whole * (areaOf(sources) / (areaOf(all) || 1))
      const names = sources.map(({ node }) => (node instanceof Element ? node.className : node?.textContent))
      shifts.push([value, names.join(', ')])
    }
  }).observe({ type: 'layout-shift', buffered: true })
}

/** Nothing loads that the page does not show: that would take longer than the page. */
const saveData = () => Object.defineProperty(navigator, 'connection', { value: { saveData: true } })

/** Opens pages one after the other, each from its first moment on. */
export async function openLooking(view: View, server?: Pick<Server, 'address'>) {
  const page = await openVisit({ theme: 'system', ...view }, server)
  await page.addInitScript(followShifts)
  await page.addInitScript(saveData)
  return page
}

/** What moves on a page while it loads, and what shuts people out of it. */
export async function findFaults(page: Page, path: string) {
  await page.emulateMedia({ colorScheme: 'light' })
  await page.goto(path)
  await page.waitForLoadState('networkidle')
  await page.waitForFunction(
    () => !document.querySelector('[data-page-pending="true"], .ririda-loader-screen--bootstrap'),
  )
  const shifts = await page.evaluate(() => (window as unknown as { shifts: [number, string][] }).shifts)
  const isRestless = shifts.reduce((sum, [value]) => sum + value, 0) > MOST_SHIFT
  const moved = isRestless ? shifts.map(([value, names]) => `moves by ${value.toFixed(3)}: ${names}`) : []
  const light = [
    ...(page.viewportSize()!.width < 768 ? await findSmallFields(page) : []),
    ...(await findBarriers(page)),
  ]
  await page.emulateMedia({ colorScheme: 'dark' })
  await page.waitForFunction(() => document.documentElement.dataset.resolvedTheme === 'dark')
  return [...moved, ...light, ...(await findBarriers(page, ['color-contrast'])).map(fault => `dark ${fault}`)]
}

/** A chart of two units, and a series that has given out its first number. */
async function fillOffice(page: Page) {
  const call = async (name: string, input: object) =>
    (await ask(page, 'ada', `/functions/${name}`, { workspace_id: 'workspace', ...input })).data
  await call('configureOrganization', { revision: 0, enabled: true, head_email: 'bea@example.com' })
  const sales = await call('saveUnit', {
    unit: { ...newUnit, name: 'Sales', code: 'SALES', headEmail: 'ada@example.com' },
  })
  await call('saveUnit', { unit: { ...newUnit, name: 'Export', code: 'EXPORT', parentId: sales.id } })
  const series = { ...newSeries, name: 'Letters', prefix: 'SAL-OUT', unitId: sales.id, end: '1010' }
  const { id } = await call('saveSeries', { series, reason: '' })
  const { record_updated_at: expected_updated_at } = await call('readRegistration', { entity: 'Task', id: 'storm' })
  await call('registerRecord', { entity: 'Task', id: 'storm', expected_updated_at, series_ids: [id] })
}

/** Puts something onto the pages. Answers where those open that need more than their name, or show several things. */
async function fillPages(page: Page): Promise<Record<string, string[]>> {
  // The language belongs to the account: two people see all of them, each in their own.
  const { token } = await ask(page, 'ada', '/workspaces/workspace/invites', { role_id: 'workspace-admin' })
  await ask(page, 'una', `/workspace-invites/${token}/accept`, {})
  const { id: list_id } = await ask(page, 'ada', '/entities/List', { name: 'Posters', space_id: 'studio' })
  const tasks = {
    storm: {
      title: 'Approve the storm poster',
      due_date: '2024-05-01',
      priority: 'urgent',
      description: 'The *red* one',
    },
    tickets: { title: 'چاپ بلیت‌های زمستان', status: 'in_progress', tags: ['print'] },
    paper: { title: 'Choose the paper', status: 'done' },
  }
  for (const [id, task] of Object.entries(tasks)) {
    const edit = taskEdit({ list_id, assignee_emails: ['ada@example.com', 'una@example.com'], ...task }, 'create')
    await ask(page, 'bea', `/tasks/${id}/edits`, edit)
  }
  const comment = { task_id: 'storm', body_rich: 'The left one?', client_request_id: 'comment' }
  await ask(page, 'bea', '/functions/createComment', comment)
  await fillOffice(page)
  const harbour = { workspace_id: 'workspace', type: 'GROUP', name: 'Harbour', isPrivate: false }
  const channelId = (await ask(page, 'ada', '/functions/createChatChannel', harbour)).data.channel.id
  for (const bodyRich of ['The boats are painted.', 'همه؟', 'All of them!'])
    await ask(page, 'bea', '/functions/sendChatMessage', { client_request_id: bodyRich, channelId, bodyRich })
  const question = { client_request_id: 'question', channelId, bodyRich: 'Which colour?' }
  const { message } = (await ask(page, 'ada', '/functions/sendChatMessage', question)).data
  const answer = { client_request_id: 'answer', channelId, bodyRich: 'آبی', parentMessageId: message.id }
  await ask(page, 'bea', '/functions/sendChatMessage', answer)
  const later = {
    channelId,
    requestId: 'later',
    sendAt: '2999-01-01T09:00:00Z',
    payload: { bodyRich: 'Happy new year' },
  }
  await ask(page, 'ada', '/functions/scheduleMessage', later)
  const meeting = {
    title: 'Timetable review',
    agenda: 'Winter fares',
    start_date: new Date().toISOString().slice(0, 10),
    start_time: '10:00',
    timezone: 'UTC',
    duration_minutes: 30,
    reminder_offsets_minutes: [],
    reminder_channels: { inApp: true, email: false, sms: false },
    external_url: '',
    settings: {},
    recurrence: { preset: 'weekly', endType: 'count', count: 3 },
    invitees: ['ada@example.com', 'bea@example.com', 'una@example.com'],
  }
  for (const person of ['ada', 'una', 'bea'])
    await ask(page, person, '/functions/scheduleMeeting', { ...meeting, request_id: crypto.randomUUID() })
  const inWorkspace = { scope_type: 'WORKSPACE', scope_id: 'workspace' }
  const minutes = { ...inWorkspace, title: 'Minutes', body_rich: '<h2>Agenda</h2><ul><li>کرایهٔ شب</li></ul>' }
  const { doc } = (await ask(page, 'ada', '/functions/createDoc', minutes)).data
  const remark = { doc_id: doc.id, comment_id: 'remark', body: 'Who writes them?' }
  await ask(page, 'bea', '/functions/addDocComment', remark)
  const views = await Promise.all(
    ['LIST', 'CALENDAR', 'GANTT', 'WORKLOAD'].map(async type => {
      const scope = { workspace_id: 'workspace', scope_type: 'SPACE', scope_id: 'studio' }
      const view = { ...scope, type, name: `Everything: ${type}`, config_json: {} }
      return (await ask(page, 'ada', '/functions/createView', view)).data.view.id as string
    }),
  )
  const startsAt = new Date().toISOString()
  const endsAt = new Date(Date.now() + 3_600_000).toISOString()
  const shift = { employeeEmail: 'bea@example.com', startsAt, endsAt, role: 'Reception' }
  await ask(page, 'ada', '/functions/createEmployeeShift', shift)
  await ask(page, 'bea', '/functions/clockAttendance', { action: 'CLOCK_IN' })
  const hours = { timezone: 'Asia/Tehran', start_time: '09:00', end_time: '17:00', weekdays: [1, 2, 3, 4, 5] }
  const booking = { ...hours, title: 'Advice', slug: 'advice', duration_minutes: 30, active: true }
  await ask(page, 'bea', '/functions/saveAvailabilityPage', booking)
  const clip = await addClip(page)
  const { token: clipToken } = await ask(page, 'ada', '/clip-shares', { resourceType: 'clip', resourceId: clip })
  return {
    AccountDeletion: ['/Settings?accountDeletion=1'],
    Attendance: ['team', 'leave', 'shifts', 'hours', 'records', 'settings'].map(
      section => `/Attendance?section=${section}`,
    ),
    CalendarPublicBooking: ['/Book?slug=advice'],
    Chat: ['/Chat', `/Chat?channel=${channelId}`],
    Clips: ['/Clips', `/Clips?clip=${clip}`],
    Docs: ['/Docs', `/Docs?doc_id=${doc.id}`],
    HomeMore: ['customize', 'posts', 'all-tasks'].map(mode => `/HomeMore?mode=${mode}`),
    Invitation: ['/invite/withdrawn'],
    ListView: [`/ListView?list_id=${list_id}`],
    MyTasks: ['today-overdue', 'assigned', 'personal'].map(tab => `/MyTasks?tab=${tab}`),
    NotFoundPage: ['/nowhere'],
    OfficeAutomation: ['chart', 'numbering', 'registry', 'process', 'teams', 'roles', 'history', 'settings'].map(
      tab => `/OfficeAutomation?tab=${tab}`,
    ),
    PublicClipShare: [`/c/${clipToken}`],
    Replies: ['/Replies', `/Replies?thread=${message.id}`],
    Reports: ['/Reports', '/Reports?planning=1', '/Reports?planning=1&p_view=sprint'],
    Settings: ['profile', 'appearance', 'notifications', 'security'].map(section => `/Settings?section=${section}`),
    SignIn: ['/?authPreview=1'],
    SpaceDetail: ['/SpaceDetail?space_id=studio'],
    TaskPermalink: ['/TaskPermalink?task_id=storm'],
    Templates: ['/Templates', '/Templates?template=list/software-1', '/Templates?template=space/marketing'],
    ViewPage: ['/ViewPage', ...views.map(id => `/ViewPage?view_id=${id}`)],
  }
}

/** A clip with a note in it. */
async function addClip(page: Page) {
  const file = await makeFilm(page, 'Tour.webm')
  const headers = { authorization: 'Bearer bea' }
  const upload = await page.request.post('/api/uploads', { headers, multipart: { purpose: 'clip', file } })
  const { file_url } = await upload.json()
  const clip = { id: crypto.randomUUID(), name: 'Tour of the pier', duration_ms: 3000, file_url }
  await ask(page, 'bea', '/functions/addClip', clip)
  await ask(page, 'ada', '/entities/ScreenClipAnnotation', { clip_id: clip.id, body: 'همین‌جا', at_seconds: 2 })
  return clip.id
}

/** Tests every page for somebody who reads this language: it opens wide and narrow, light and dark. */
export function testEveryPage({ person, language }: { person: 'ada' | 'una'; language: string }) {
  let server: Awaited<ReturnType<typeof openServer>>
  let addresses: Record<string, string[]>
  afterAll(() => server?.stop())
  // For many pages: a new visitor has every script to load.
  const withWindows = sideBySide(
    () => Promise.all([1440, 390].map(width => openLooking({ person, language, width }, server))),
    windows => Promise.all(windows.map(page => page.close())),
  )
  beforeAll(async () => {
    server = await openServer()
    addresses = await withWindows(([page]) => fillPages(page!))
  })

  const findAllFaults = (windows: Page[], name: string) => {
    const look = async (page: Page) => {
      const faults: string[] = []
      for (const path of addresses[name] ?? [`/${name}`])
        for (const fault of await findFaults(page, path))
          faults.push(`${path} (${page.viewportSize()!.width}) ${fault}`)
      return faults
    }
    return Promise.all(windows.map(look))
  }
  // Most of the workspace's settings open for its owner only.
  const settings = person === 'ada' ? sections.map(section => `WorkspaceSettings?section=${section}`) : []
  test.concurrent.for([...pages, ...settings])('%s does not move while it loads, and shuts nobody out', async name => {
    expect((await withWindows(windows => findAllFaults(windows, name))).flat()).toEqual([])
  })

  // After all others, which it would change.
  test('the simple view does not move while it loads, and shuts nobody out', () =>
    withWindows(async windows => {
      await chooseView(windows[0]!, person, true)
      // The browser knows of it too before the page is looked at.
      for (const page of windows) await page.goto('/Inbox', { waitUntil: 'networkidle' })
      expect((await findAllFaults(windows, 'SimpleDashboard')).flat()).toEqual([])
    }))
}
