import { z } from 'zod'
import { findSiteProblems } from '#common/website/findSiteProblems.ts'
import type { SavedSite } from '#common/website/siteContent.ts'
import { startingSite } from '#common/website/startingSite.ts'
import { logOperation, operator } from '#server/console/shared/operators.ts'
import { anyone } from '#server/core/access.ts'
import type { Reading, Registry } from '#server/core/feature.ts'
import { PLATFORM } from '#server/core/platform.ts'
import { fixedId } from '#server/core/records/fixedId.ts'
import { websiteChanged, websiteIncomplete } from '#server/website/errors.ts'
import { siteSchema } from '#server/website/siteSchema.ts'

const siteId = fixedId('website', PLATFORM)

async function readSite(c: Reading) {
  const [site] = await c.systemIn(PLATFORM).list('Website', { limit: 1 })
  const saved: SavedSite = { content: site?.content ?? startingSite, revision: site?.record_revision ?? '' }
  return { saved, savedBy: site?.saved_by ?? '' }
}

/** The public website is one document: whoever draws it reads it here, and operators change it as a whole. */
export function serveSite(f: Registry<Record<never, never>>) {
  f.record('Website', {
    fields: { content: siteSchema, saved_by: z.string() },
    parent: 'Workspace',
    read: 'MANAGE',
    write: 'SYSTEM',
  })

  f.path(
    'GET /marketing/site',
    { input: {}, access: anyone({ most: 30_000 }), changes: false }, // the website may read it for all its visitors
    async (_, c) => (await readSite(c)).saved,
  )

  f.path(
    'PUT /marketing/site',
    { input: { content: siteSchema, revision: z.string() }, access: operator(f.settings, 'service'), changes: true },
    async ({ content, revision }, c): Promise<SavedSite> => {
      const [problem] = findSiteProblems(content)
      if (problem) throw websiteIncomplete()
      const site = { content, saved_by: c.caller.email }
      const records = c.systemIn(PLATFORM)
      const { saved, savedBy } = await readSite(c)
      if (saved.revision !== revision)
        throw websiteChanged().with({
          saved,
          savedBy,
        })
      const { record_revision } = revision
        ? await records.update('Website', siteId, site, revision)
        : await records.create('Website', { ...site, id: siteId })
      await logOperation(c, {
        action: 'website.saved',
        summary: 'Saved the public website',
        target: { type: 'Website', id: siteId, name: '' },
      })
      return { content, revision: record_revision }
    },
  )
}
