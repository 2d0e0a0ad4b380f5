import { expect, test } from 'vitest'
import { formatLeaveRange, type Leave, leaveTimeZone } from '#common/core/text/activity/leave.ts'
import { improveNotificationCopy, type Notification } from '#common/core/text/activity/notificationCopy.ts'
import {
  taskAttachmentChangeCopy,
  taskChangeEntries,
  taskCollectionChangeCopy,
  taskContentChangeCopy,
} from '#common/core/text/activity/taskChanges.ts'
import type { Language } from '#common/core/text/language.ts'

/** Isolates can not be seen; here they are brackets. */
const shown = (text = '') => text.replace(/[\u2066-\u2068]/g, '⟨').replace(/\u2069/g, '⟩')

const twoDays = { leave_type: 'DAILY', start_date: '2026-02-28T20:30Z', end_date: '2026-03-02T20:30Z' }
const morning = { start_date: '2026-03-01T05:30Z', end_date: '2026-03-01T10:00Z' }

test.for<[string, Leave, string, string]>([
  ['two days in their own time zone', twoDays, 'en', 'Leave on 1 March 2026 and 2 March 2026'],
  ['the same in Persian', twoDays, 'fa-IR', 'مرخصی در ۱۰ اسفند ۱۴۰۴ و ۱۱ اسفند ۱۴۰۴'],
  ['the same in Turkish', twoDays, 'tr', '1 Mart 2026 ve 2 Mart 2026 günleri izin'],
  [
    'a day that does not exist',
    { ...twoDays, daily_start_date: '2026-02-30' },
    'de',
    'Leave on 1 March 2026 and 2 March 2026',
  ],
  ['one named day', { ...twoDays, daily_start_date: '2026-03-02' }, 'en', 'Leave on 2 March 2026'],
  ['many days', { ...twoDays, daily_end_date: '2026-03-09' }, 'en', 'Leave from 1 March 2026 to 9 March 2026'],
  ['an end before the start', { ...twoDays, daily_end_date: '2026-02-01' }, 'en', 'Daily leave'],
  ['some hours', morning, 'en', 'From 09 to 13:30 on 1 March 2026'],
  ['some hours in Persian', morning, 'fa', 'از ۹ تا ۱۳:۳۰ در ۱۰ اسفند ۱۴۰۴'],
  [
    'a night elsewhere',
    { ...morning, time_zone: 'America/Los_Angeles' },
    'en',
    'From 21:30 on 28 February 2026 to 02 on 1 March 2026',
  ],
  ['no time at all', { ...morning, end_date: morning.start_date }, 'en', ''],
])('leave: %s', ([, leave, language, text]) => {
  expect(formatLeaveRange(leave, language)).toBe(text)
})

test('leave is told in the calendar of the workspace, whatever the language', () => {
  expect(formatLeaveRange(twoDays, 'en', { calendar: 'persian' })).toBe('Leave on 10 Esfand 1404 and 11 Esfand 1404')
  const notice = { type: 'ROLLCALL_LEAVE_REQUEST', metadata: morning }
  const said = (calendar: string, language: string) => improveNotificationCopy({ ...notice, language, calendar })!.body
  expect(said('persian', 'en')).toBe('From 09 to 13:30 on 10 Esfand 1404')
  expect(said('gregory', 'fa')).toBe('از ۹ تا ۱۳:۳۰ در ۱ مارس ۲۰۲۶')
})

test('leave falls back to a time zone that exists', () => {
  expect(leaveTimeZone({ time_zone: 'Mars/Base', timezone: 'Europe/Istanbul' })).toBe('Europe/Istanbul')
  expect([leaveTimeZone({ time_zone: 'Mars/Base' }), leaveTimeZone({}, 'Mars/Base')]).toEqual(['Asia/Tehran', 'UTC'])
})

test.for<[unknown, unknown, Language, string]>([
  [2, [{}, {}], 'en', 'updated the attachments'],
  ['2 attachments', '[{}, {}, {}]', 'en', 'added 1 attachment'],
  [[{}, {}, {}], 'none', 'en', 'removed 3 attachments'],
  [{ files: [{}, {}] }, '2 items', 'fa', '۲ پیوست را به‌روزرسانی کرد'],
  [null, [{}, {}], 'tr', '2 ek ekledi'],
  ['some', 3, 'en', 'updated the attachments'],
])('attachments from %j to %j in %s', ([before, after, language, text]) => {
  expect(taskAttachmentChangeCopy(before, after, language)).toBe(text)
})

test('contents of a task', () => {
  expect([
    taskContentChangeCopy('Description', null),
    taskContentChangeCopy('description', undefined),
    taskContentChangeCopy('action-items', [{}]),
    taskContentChangeCopy('checklists', [{ items: [{}, {}] }, { items: [] }], 'fa'),
    taskContentChangeCopy('title', 'New'),
  ]).toEqual([
    'cleared the description',
    'updated the description',
    'updated the checklist (1 item)',
    'چک‌لیست را به‌روزرسانی کرد (۲ مورد)',
    '',
  ])
})

const people = { assignee_names: ['Ada', 'بهار'], assignee_names_by_email: { 'cem@x.org': 'Cem Kaya' } }

test.for<[string, unknown, unknown, Language, string]>([
  ['assignees', 'ADA@x.org', ['ada@x.org', 'bahar@x.org'], 'en', 'assigned this task to ⟨بهار⟩'],
  ['Assigned to', '', 'ada@x.org, bahar@x.org', 'fa', 'این تسک را به ⟨Ada⟩، ⟨بهار⟩ اختصاص داد'],
  ['assignee_emails', '["cem@x.org"]', 'unassigned', 'en', 'removed Cem Kaya from this task'],
  [
    'watchers',
    [{ email: 'eda.su@x.org' }],
    [{ id: 7, name: 'You' }],
    'fa',
    '⟨شما⟩ را به دنبال‌کنندگان اضافه کرد؛ ⟨Eda Su⟩ را از دنبال‌کنندگان حذف کرد',
  ],
  ['tags', null, [{ id: 1, label: 'urgent' }, 'home'], 'en', 'added tags urgent, home'],
  ['tags', 'home', null, 'tr', 'etiketi kaldırdı: home'],
  ['followers', 'ada@x.org', undefined, 'en', 'changed the task followers'],
  ['assignees', 'ada@x.org', 'Ada@x.org', 'en', 'changed the task assignees'],
  ['constructor', 'a', 'b', 'en', ''],
])('%s from %j to %j in %s', ([field, before, after, language, text]) => {
  expect(shown(taskCollectionChangeCopy(field, before, after, { language, metadata: people }))).toBe(text)
})

test('changes are read from the record, or from the sentences of older activities', () => {
  expect(
    taskChangeEntries({ changes: { status: { from: '', previous: 'x', next: 'done' } }, changed_fields: ['tags'] }),
  ).toEqual([
    { field: 'tags', from: undefined, to: undefined },
    { field: 'status', from: '', to: 'done' },
  ])
  const sentence = 'Ada changed due date from "1 May" to “2 May”'
  expect(
    taskChangeEntries({ change_messages: [sentence, sentence] }, 'changed status from to do to done · today'),
  ).toEqual([
    { field: 'due date', from: '1 May', to: '2 May' },
    { field: 'status', from: 'to do', to: 'done' },
  ])
})

test.for<[Notification, string | undefined]>([
  [
    { type: 'rollcall_leave_request', actorEmail: 'ada.su@x.org', metadata: morning },
    'Ada Su requested leave | From 09 to 13:30 on 1 March 2026',
  ],
  [
    { type: 'ROLLCALL_LEAVE_REQUEST_APPROVED', metadata: { leave: twoDays }, language: 'tr' },
    'İzniniz onaylandı | 1 Mart 2026 ve 2 Mart 2026 günleri izin',
  ],
  [
    {
      type: 'CHAT_MESSAGE',
      actorName: 'Ada',
      chat_message: { attachments: [{ attachment_kind: 'voice_note', duration_ms: 65_400 }] },
    },
    'Ada | Voice message · 1:05',
  ],
  [
    { type: 'MESSAGE', actorName: 'Ada', message: 'Look', metadata: { attachments: [{ file_type: 'image/png' }] } },
    'Ada | Look · Sent a photo',
  ],
  [
    { type: 'CHAT', actorName: 'Ada', language: 'fa', metadata: { attachments: [{ file_name: 'plan.pdf' }] } },
    'Ada | ⟨plan.pdf⟩ را به اشتراک گذاشت',
  ],
  [{ type: 'MESSAGE', message: 'Hello' }, undefined],
  [{ type: 'TASK_ASSIGNED', title: 'Task' }, undefined],
])('notification %j', ([notification, text]) => {
  const better = improveNotificationCopy(notification)
  expect(better && shown(`${better.title} | ${better.body}`)).toBe(text)
})
