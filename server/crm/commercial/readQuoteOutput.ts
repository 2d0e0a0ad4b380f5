import type { InputOf } from '#common/core/functions.ts'
import { setWithLimit } from '#common/core/setWithLimit.ts'
import type { getQuoteOutput } from '#common/crm/commercial/functions.ts'
import { findPeople, readAccounts, timeZoneOf } from '#server/core/accounts/accounts.ts'
import { fieldHidden, notFound } from '#server/core/errors.ts'
import type { Reading } from '#server/core/feature.ts'
import { withoutClosedFiles } from '#server/core/files/namedFiles.ts'
import { openPicture } from '#server/core/files/openPicture.ts'
import { openStoredFile } from '#server/core/files/openStoredFile.ts'
import { embedFonts } from '#server/core/outside/embedFonts.ts'
import type { Settings } from '#server/core/settings.ts'
import { quotePage } from '#server/crm/commercial/quotePage.ts'

/** The page holds all that it shows, so that it looks the same wherever somebody opens it. */
export async function readQuoteOutput(
  settings: Settings,
  { record_id, version, language }: InputOf<typeof getQuoteOutput>,
  c: Reading,
) {
  const [[stored], logo] = await Promise.all([
    c.list('CrmQuoteVersion', { query: { record_id, version }, limit: 1 }),
    readLogo(settings, c),
  ])
  if (!stored) throw notFound()
  if (!stored.snapshot) throw fieldHidden()
  const [author] = await findPeople(c.queries, [stored.created_by])
  const [account] = author ? await readAccounts(c.queries, [author.id]) : []
  const page = quotePage(stored, {
    language,
    logo,
    author: author ?? { email: stored.created_by, full_name: '' },
    timeZone: (account && timeZoneOf(account)) || 'UTC',
  })
  return {
    html: page.replace('<style>', `<style>${await embedFonts(page)}`),
    filename: `quotation-v${version}-${language}.html`,
  }
}

async function readLogo({ DATA_DIR }: Settings, { caller, queries, get }: Reading) {
  const { logo_url } = await get('Workspace', caller.workspace)
  const { logo_url: open } = await withoutClosedFiles(queries, caller.workspace, { logo_url })
  if (!open) return
  const known = logos.get(open) ?? drawLogo(DATA_DIR, open)
  setWithLimit(logos, open, known, MOST_LOGOS)
  return known
}

/** By the address of their file, which stays the same: to draw a large one for each page would keep other files waiting. */
const logos = new Map<string, Promise<string | undefined>>()
const MOST_LOGOS = 100
const MOST_POINTS = 40_000_000

async function drawLogo(dataFolder: string, address: string) {
  // What is open to everybody, as logos are, has a shorter address than other files.
  const file = await openStoredFile(dataFolder, address.replace(/^\/uploads\/(?!platform\/)/, '/uploads/platform/'))
  if (!file) return
  try {
    const picture = await openPicture(Buffer.from(await file.arrayBuffer()), MOST_POINTS)
    const small = await picture.resize(480, 160, { fit: 'inside', withoutEnlargement: true }).png().toBuffer()
    return `data:image/png;base64,${small.toString('base64')}`
  } catch {
    return undefined // it is no picture that can be read, and an offer goes without
  }
}
