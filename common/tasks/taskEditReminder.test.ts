import { expect, test } from 'vitest'
import {
  createEditReviewTracker,
  isStatusDoubtful,
  normalizeEditReminderSetting,
} from '#common/tasks/taskEditReminder.ts'

const task = { id: 'tent', status: 'todo', due_date: null, description: '', assignee_emails: ['ada@example.com'] }

test.each([
  ['nothing', {}, undefined, []],
  ['a due date', { due_date: '2026-01-01' }, undefined, ['status']],
  ['the status', { status: 'done' }, undefined, []],
  ['what looks the same', { description: null, assignee_emails: ['ADA@example.com '] }, undefined, []],
  ['the people', { assignee_emails: [] }, ['assignees', 'status', 'other'], ['status']],
  ['a due date, with nothing to watch', { due_date: '2026-01-01' }, ['other'], []],
])('after changing %s', (_, patch, fields, expected) => {
  const tracker = createEditReviewTracker()
  tracker.record(task, { ...task, ...patch }, patch)
  expect(tracker.fieldsToReview(normalizeEditReminderSetting({ enabled: true, fields }))).toEqual(expected)
  expect(tracker.fieldsToReview(normalizeEditReminderSetting({ enabled: 'yes', fields }))).toEqual([])
})

test('whoever closes a task waits for all saves, later ones too', async () => {
  const tracker = createEditReviewTracker()
  const endFirst = tracker.beginSave()
  let isOver = false
  const waiting = tracker.waitForSaves().then(() => (isOver = true))
  const endSecond = tracker.beginSave()
  endFirst()
  await new Promise(resolve => setTimeout(resolve))
  expect(isOver).toBe(false)
  endSecond()
  await waiting
})

test.each([
  ['overdue', { due_date: '2026-05-09' }, true],
  ['untouched for three weeks', { updated_date: '2026-04-19T10:00:00Z' }, true],
  ['due today', { due_date: '2026-05-10' }, false],
  ['another one’s', { due_date: '2026-05-09', assignee_emails: ['bea@example.com'] }, false],
])('the status of a task that is %s', (_, fields, isDoubtful) => {
  const shown = { ...task, updated_date: '2026-05-08T10:00:00Z', ...fields }
  const ask = (enabled: boolean) =>
    isStatusDoubtful(shown, { enabled, fields: ['status'] }, 'ada@example.com', '2026-05-10')
  expect([ask(true), ask(false)]).toEqual([isDoubtful, false])
})
