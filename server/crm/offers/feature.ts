import { z } from 'zod'
import * as functions from '#common/crm/offers/functions.ts'
import { INVITE_HOURS } from '#common/crm/portal/lifetimes.ts'
import { on } from '#server/core/access.ts'
import { feature } from '#server/core/feature.ts'
import { id } from '#server/core/inputs.ts'
import { job } from '#server/core/jobs/jobs.ts'
import {
  acceptPortalQuote,
  listAcceptedQuotes,
  readAcceptedPdf,
  readPortalQuotePdf,
  reviewPortalQuote,
} from '#server/crm/offers/portalQuotes.ts'
import {
  createQuoteLink,
  endQuoteLink,
  quoteLinkChoices,
  reviewQuoteLink,
  revokeQuoteLink,
} from '#server/crm/offers/quoteLinks.ts'
import { joined } from '#server/crm/portal/shared/openPortal.ts'
import { place } from '#server/crm/portal/shared/place.ts'

const party_name = z.string().trim().min(1).max(120)
const file_name = z.string().trim().min(1).max(160)
const review = z.string().max(100)
const instant = z.iso.datetime()

const endQuoteLinks = job('endQuoteLinks', { everyMinutes: 30 })

/** What customers are sent of quotations, and how they accept them. */
export default feature(functions, f => {
  f.record('PortalQuoteLink', {
    fields: {
      record_id: id,
      version: z.int(),
      file_url: z.string(),
      sha256: z.string(),
      file_name,
      principal_id: id,
      party_name,
      expires_at: instant,
      state: z.enum(['WAITING', 'ACCEPTED', 'REVOKED', 'ENDED']),
      accepted_at: instant.nullish(),
      accepted_review: review.nullish(),
    },
    parent: { CrmRecord: 'record_id' },
    read: 'EDIT',
    write: 'SYSTEM',
    permissions: { read: 'crm.access' },
    skipsTrash: true,
    sample: { state: 'REVOKED' }, // a waiting one ends by itself
    hiddenFrom: () => ['file_url'], // who edits the quotation may not open the task in which it lies
  })
  const edits = on('CrmRecord', 'record_id', 'EDIT')
  const offered = { record_id: id, pdf_id: id, principal_id: id, party_name, file_name }
  f.function('quoteLinkChoices', { input: { record_id: id }, access: edits }, quoteLinkChoices)
  f.function('reviewQuoteLink', { input: offered, access: edits }, reviewQuoteLink)
  f.function(
    'createQuoteLink',
    {
      input: { ...offered, review, hours: z.literal([...INVITE_HOURS]) },
      access: edits,
      once: 'PORTAL_QUOTE_LINK',
      secrets: ['token'],
    },
    createQuoteLink,
  )
  f.function(
    'revokeQuoteLink',
    { input: { link_id: id }, access: on('PortalQuoteLink', 'link_id', 'EDIT'), once: 'PORTAL_QUOTE_REVOKE' },
    revokeQuoteLink,
  )

  const held = { ...place, token: z.string().max(100) }
  const holds = { ...joined, secret: 'token' }
  f.function('reviewPortalQuote', { input: held, access: holds }, reviewPortalQuote)
  f.path('POST /crm/portal-quote', { input: held, access: holds, changes: false }, (input, c) =>
    readPortalQuotePdf(f.settings.DATA_DIR, input, c),
  )
  f.function('listAcceptedQuotes', { input: place, access: joined }, listAcceptedQuotes)
  f.path('POST /crm/accepted-quote', { input: { ...place, link_id: id }, access: joined, changes: false }, (input, c) =>
    readAcceptedPdf(f.settings.DATA_DIR, input, c),
  )
  f.function(
    'acceptPortalQuote',
    { input: { ...held, party_name: z.string().max(120), review }, access: holds, once: 'PORTAL_ACCEPT' },
    acceptPortalQuote,
  )
  f.job(endQuoteLinks, (_, { forEachRecord }) => forEachRecord('PortalQuoteLink', { state: 'WAITING' }, endQuoteLink))
})
