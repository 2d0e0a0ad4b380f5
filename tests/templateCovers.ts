import { mkdir, rm, writeFile } from 'node:fs/promises'
import sharp from 'sharp'
import { type Language, languages } from '#common/core/text/language.ts'
import { catalogueItems, TEMPLATE_KINDS } from '#common/templates/catalogue.ts'
import { installPrograms, launchBrowser, openPage, startServer } from '#tests/app.ts'

// Takes the pictures that stand on the cards of built-in templates anew: run it when these, or the views of tasks, look
// different. See client/templates/README.md.
const folder = 'client/public/template-thumbnails'

/** Only what the template makes, as large as the picture. */
const look = `
  :is(.rd-preview-frame, .template-whole > .template-task) {
    position: fixed; top: 0; left: 0; z-index: 9999; width: 480px; height: 300px; max-height: none !important;
    overflow: hidden; background: var(--rd-layer); border: 0; border-radius: 0; zoom: 1;
  }
  .rd-preview-frame > div { zoom: 1.15 }
  .rd-preview-frame > div:has(> .template-place) { zoom: 1.6 }
  .template-whole > .template-task { align-content: start; padding: 24px; zoom: 1.15; width: calc(480px / 1.15); height: calc(300px / 1.15) }`

installPrograms()
const server = await startServer()
const browser = await launchBrowser()
await rm(folder, { recursive: true, force: true })

async function takeAll(language: Language) {
  await mkdir(`${folder}/${language}`, { recursive: true })
  const page = await openPage(browser, server.address, { language, person: 'ada', isCalm: true })
  await page.clock.setFixedTime('2026-03-02T09:00:00Z') // else every picture would be another each time
  await page.goto('/Templates')
  await page.locator('.template-card').first().waitFor()
  await page.addStyleTag({ content: look })
  for (const kind of TEMPLATE_KINDS)
    for (const { id } of catalogueItems(kind, language)) {
      // Without a reload, which would take most of the time.
      await page.evaluate(address => {
        history.pushState(null, '', address)
        dispatchEvent(new PopStateEvent('popstate'))
      }, `/Templates?template=${kind}/${id}`)
      const shown = page.locator(`[data-template="${kind}/${id}"]`)
      await shown
        .locator('.template-task, .row-table-row, .board-column, .gantt-row, .template-place, .form-field')
        .first()
        .waitFor()
      await page.waitForLoadState('networkidle')
      const picture = await page.screenshot({ clip: { x: 0, y: 0, width: 480, height: 300 } })
      await writeFile(`${folder}/${language}/${kind}-${id}.webp`, await sharp(picture).webp({ quality: 50 }).toBuffer())
    }
  await page.close()
}
for (const language of languages) await takeAll(language) // one after the other, since the account has one language
await browser.close()
await server.stop()
