import { readFile } from 'node:fs/promises'
import type { Browser, Page, Route } from 'playwright-core'
import { setWithLimit } from '#common/core/setWithLimit.ts'
import { Refusal } from '#server/core/errors.ts'
import { fewOfEach } from '#server/core/jobs/fewAtOnce.ts'
import { findChromium } from '#server/core/outside/findChromium.ts'
import { fontRules, readFont } from '#server/core/outside/fonts.ts'
import type { Settings } from '#server/core/settings.ts'

/** Nothing answers here: all that the page needs is handed to it. */
const PAGE = 'http://page.invalid/'
const FONTS = `${PAGE}fonts/`
const style = `<!doctype html><meta charset="utf-8"><style>
  ${fontRules.replaceAll("url('", `url('${FONTS}`)}
  @page { size: A4; margin: 15mm }
  body { margin: 0; font-family: Inter, Vazirmatn, sans-serif }
</style>`
const headers = {
  'content-type': 'text/html; charset=utf-8',
  'content-security-policy': `default-src 'none'; img-src data:; style-src 'unsafe-inline'; font-src ${FONTS}; sandbox`,
}

async function answer(route: Route, html: string) {
  const address = route.request().url()
  if (address === PAGE) return route.fulfill({ headers, body: style + html })
  if (!address.startsWith(FONTS)) return route.abort()
  const body = await readFont(address.slice(FONTS.length))
  return route.fulfill({ headers: { 'access-control-allow-origin': '*' }, contentType: 'font/woff2', body })
}

const MOST_MEGABYTES = 1024
/** Each has a browser of its own, with its memory. Whoever prints much leaves the other one to the others. */
const inLine = fewOfEach(2, 1)
/** Whoever has printed much, or what was too large, or is about to, waits for others like them, and nobody for them. */
const inLongLine = fewOfEach(1, 1)
const LONG_HTML = 2_000_000
/** The browser lays out a table as a whole: each cell takes it longer than thousands of letters. */
const MANY_CELLS = 5000
/** Elements and lines: as many take some seconds, and three times as many ten times as long. */
const MANY_PARTS = 10_000
const REMEMBERED_MS = 3_600_000
const refused = new Map<string, number>()
/** So many go quickly, until somebody has printed nothing for a while. */
const MOST_QUICK = 5
const REST_MS = 60_000
const printed = new Map<string, { times: number; at: number }>()
function hasPrintedMuch(person: string) {
  const before = printed.get(person)
  const times = before && Date.now() - before.at < REST_MS ? before.times + 1 : 1
  setWithLimit(printed, person, { times, at: Date.now() }, 10_000)
  return times > MOST_QUICK
}
const isLong = (person: string, html: string) =>
  hasPrintedMuch(person) ||
  html.length > LONG_HTML ||
  (html.match(/<t[dh]\b/gi)?.length ?? 0) > MANY_CELLS ||
  (html.match(/<[a-z]|[\r\n]/gi)?.length ?? 0) > MANY_PARTS ||
  Date.now() - (refused.get(person) ?? 0) < REMEMBERED_MS

/**
 * Prints a page: `await printPdf(f.settings, '<html lang="fa" dir="rtl">…')`. Its own styles say how large the paper is, and what stands
 * on its margins (`@page`). Pictures are data addresses: no script runs, and nothing is loaded from anywhere. It takes a second, so
 * only a job does it, or a function `inSteps`. `person` is the account for which it is done.
 */
export const printPdf = (settings: Pick<Settings, 'CHROMIUM'>, html: string, person: string, mostSeconds?: number) =>
  withPage(settings, { html, person, mostSeconds }, page =>
    page.pdf({ preferCSSPageSize: true, printBackground: true, tagged: true, outline: true }),
  )

/** The same page as one picture, as wide as a window. */
export const printPicture = (settings: Pick<Settings, 'CHROMIUM'>, html: string, person: string) =>
  withPage(settings, { html, person }, page => page.screenshot({ fullPage: true }))

interface Printing {
  html: string
  person: string
  mostSeconds?: number
}

async function withPage(
  { CHROMIUM }: Pick<Settings, 'CHROMIUM'>,
  { html, person, mostSeconds = 30 }: Printing,
  take: (page: Page) => Promise<Buffer>,
): Promise<Buffer> {
  // Where there is one without windows, it starts in half the time.
  const executablePath = findChromium(CHROMIUM, ['chromium-headless-shell']) ?? findChromium(CHROMIUM)
  if (!executablePath)
    throw new Refusal(409, 'NO_BROWSER', 'This server cannot make PDFs: whoever runs it has to install Chromium.')
  const { chromium } = await import('playwright-core')
  return (isLong(person, html) ? inLongLine : inLine)(person, async () => {
    const browser = await chromium.launch({
      executablePath,
      chromiumSandbox: process.getuid?.() !== 0, // root has none
      proxy: { server: 'http://127.0.0.1:9', bypass: '<-loopback>' }, // for what asks for no leave, such as a preconnect
      args: ['--disable-gpu'],
    })
    const watch = watchOver(browser, mostSeconds)
    try {
      return await Promise.race([print(browser, html, take), watch.isTooMuch])
    } catch (error) {
      if (error instanceof Refusal) setWithLimit(refused, person, Date.now(), 10_000)
      throw error
    } finally {
      watch.end()
      await browser.close()
    }
  })
}

async function print(browser: Browser, html: string, take: (page: Page) => Promise<Buffer>) {
  const page = await browser.newPage({ javaScriptEnabled: false, serviceWorkers: 'block' })
  await page.route('**', route => answer(route, html))
  await page.goto(PAGE)
  await page.evaluate('document.fonts.ready')
  return take(page)
}

/** Fails when the page takes too long, or too much memory: where the system tells how much that is. */
function watchOver(browser: Browser, mostSeconds: number) {
  const stop = new AbortController()
  const fail = () => stop.abort(new Refusal(400, 'PAGE_TOO_LARGE', 'This is too much for one PDF.'))
  const end = setTimeout(fail, mostSeconds * 1000)
  const look = setInterval(() => {
    measure(browser).then(
      megabytes => megabytes > MOST_MEGABYTES && fail(),
      () => {}, // it has ended, or does not answer yet
    )
  }, 200)
  return {
    isTooMuch: new Promise<never>((_, reject) => {
      stop.signal.addEventListener('abort', () => reject(stop.signal.reason as Error))
    }),
    end() {
      clearTimeout(end)
      clearInterval(look)
    },
  }
}

async function measure(browser: Browser) {
  const session = await browser.newBrowserCDPSession()
  const { processInfo } = await session.send('SystemInfo.getProcessInfo')
  await session.detach()
  const sizes = processInfo.map(async ({ id }) => {
    const [, resident] = (await readFile(`/proc/${id}/statm`, 'utf8').catch(() => '')).split(' ')
    return (Number(resident ?? 0) * 4096) / 2 ** 20
  })
  return Math.max(...(await Promise.all(sizes)))
}
