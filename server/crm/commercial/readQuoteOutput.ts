import type { InputOf } from '#common/core/functions.ts'
import type { getQuoteOutput } from '#common/crm/commercial/functions.ts'
import type { QuoteTemplateContent } from '#common/crm/commercial/paper/records.ts'
import { findPeople, readAccounts, timeZoneOf } from '#server/core/accounts/accounts.ts'
import { fieldHidden, notFound } from '#server/core/errors.ts'
import type { Reading } from '#server/core/feature.ts'
import type { Settings } from '#server/core/settings.ts'
import { readLogo } from '#server/crm/commercial/paper/readLogo.ts'
import { withFonts } from '#server/crm/commercial/paper/withFonts.ts'
import { quotePage } from '#server/crm/commercial/quotePage.ts'

/** The page holds all that it shows, so that it looks the same wherever somebody opens it. */
export async function readQuoteOutput(settings: Settings, input: InputOf<typeof getQuoteOutput>, c: Reading) {
  const { html } = await drawQuotation(settings, input, c)
  const { version, language } = input
  return {
    html: await withFonts(html),
    filename: `quotation-v${version}-${language}.html`,
  }
}

/** A version as a page for the server to print, with what it was drawn from. */
export async function drawQuotation(
  settings: Settings,
  { record_id, version, language, template }: InputOf<typeof getQuoteOutput> & { template?: QuoteTemplateContent },
  c: Reading,
) {
  const [[stored], record, logo] = await Promise.all([
    c.list('CrmQuoteVersion', { query: { record_id, version }, limit: 1 }),
    c.get('CrmRecord', record_id),
    readLogo(settings, template, c),
  ])
  if (!stored) throw notFound()
  if (!stored.snapshot) throw fieldHidden()
  const [author] = await findPeople(c.queries, [stored.created_by])
  const [account] = author ? await readAccounts(c.queries, [author.id]) : []
  const html = quotePage(stored, {
    language,
    logo,
    author: author ?? { email: stored.created_by, full_name: '' },
    timeZone: (account && timeZoneOf(account)) || 'UTC',
    status: record.quote_version === version ? record.status : undefined,
    template,
  })
  return { html, stored, record }
}
