/*
 * Checks that a proposal adds to a begun note, and that a begun task is noticed. Both tests share
 * one draft store and one record id, but use different draft families.
 */
import { expect, test } from 'vitest'
import { begunTask, takeIntoNote, takeIntoTask } from '#client/crm/assistance/applyProposal.ts'
import { crmDrafts, draftKey } from '#client/ui/requests/crmDrafts.ts'
import type { RecordOf } from '#common/core/records.ts'

/**
 * An id is enough, as these helpers read nothing else.
 */
const deal = { id: 'roof' } as RecordOf<'CrmRecord'>

test('a summary follows the note that somebody has begun', () => {
  const body = () => crmDrafts.get(draftKey('CRM_NOTE', deal.id)).body?.to
  takeIntoNote(deal, 'They want a roof.')
  expect(body()).toBe('They want a roof.')
  takeIntoNote(deal, 'By spring.')
  expect(body()).toBe('They want a roof.\n\nBy spring.')
})

test('a task that somebody has begun is known before another replaces it', () => {
  expect(begunTask(deal)).toBe('')
  takeIntoTask(deal, { title: 'Call them' })
  expect(begunTask(deal)).toBe('Call them')
})
