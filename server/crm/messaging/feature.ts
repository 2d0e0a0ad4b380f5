import { z } from 'zod'
import * as functions from '#common/crm/messaging/functions.ts'
import { MOST_LETTERS, SHARE_HOURS } from '#common/crm/messaging/lifetimes.ts'
import { on } from '#server/core/access.ts'
import { feature } from '#server/core/feature.ts'
import { email, id, revision } from '#server/core/inputs.ts'
import { listPortalCases, openPortalCase, readPortalCase, replyToPortalCase } from '#server/crm/messaging/ownCases.ts'
import {
  answerPortalCase,
  followTickets,
  listPortalAccounts,
  revokePortalCase,
  savePortalIntake,
  sharePortalCase,
  tellOfEnd,
  watchEnd,
} from '#server/crm/messaging/shareCases.ts'
import { joined } from '#server/crm/portal/shared/openPortal.ts'
import { place } from '#server/crm/portal/shared/place.ts'

const title = z.string().trim().min(1).max(200)
const body = z.string().trim().min(1).max(MOST_LETTERS)
const instant = z.iso.datetime()

/** What customers and colleagues write to each other about tickets. */
export default feature(functions, f => {
  const intake = {
    customer_id: id,
    queue_id: id.nullish(),
    owner_email: email,
    enabled: z.boolean(),
    referrals: z.boolean().optional(),
  }
  f.record('PortalIntakePolicy', {
    fields: intake,
    parent: { CrmCustomer: 'customer_id' },
    read: 'EDIT',
    write: 'SYSTEM',
    permissions: { read: 'crm.access' },
  })

  const ofRecord = { record_id: id }
  const edits = on('CrmRecord', 'record_id', 'EDIT')
  f.function('listPortalAccounts', { input: ofRecord, access: edits }, listPortalAccounts)
  f.function(
    'sharePortalCase',
    {
      input: {
        ...ofRecord,
        principal_id: id,
        label: title,
        can_reply: z.boolean(),
        hours: z.literal([...SHARE_HOURS]),
      },
      access: edits,
      once: 'PORTAL_CASE_SHARE',
    },
    sharePortalCase,
  )
  const editsConversation = on('CrmConversation', 'conversation_id', 'EDIT')
  f.function(
    'revokePortalCase',
    { input: { conversation_id: id }, access: editsConversation, once: 'PORTAL_CASE_REVOKE' },
    revokePortalCase,
  )
  f.function(
    'answerPortalCase',
    {
      input: { conversation_id: id, body, asks_reply: z.boolean().optional() },
      access: editsConversation,
      once: 'PORTAL_STAFF_REPLY',
    },
    answerPortalCase,
  )
  f.function(
    'savePortalIntake',
    { input: { ...intake, revision }, access: on('CrmCustomer', 'customer_id', 'EDIT'), once: 'PORTAL_INTAKE' },
    savePortalIntake,
  )

  f.function('listPortalCases', { input: place, access: joined }, listPortalCases)
  const ofCase = { ...place, case_id: id }
  f.function('readPortalCase', { input: { ...ofCase, before: instant.optional() }, access: joined }, readPortalCase)
  f.function(
    'replyToPortalCase',
    { input: { ...ofCase, body }, access: joined, once: 'PORTAL_REPLY' },
    replyToPortalCase,
  )
  f.function(
    'openPortalCase',
    { input: { ...place, title, body }, access: joined, once: 'PORTAL_TICKET' },
    openPortalCase,
  )
  f.follow('CrmRecord', followTickets)
  f.job(watchEnd, (input, { change }) => change(c => tellOfEnd(input, c)))
})
