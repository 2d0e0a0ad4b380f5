/*
 * Checks when a change of a value counts as a loss, and how somebody gets access to a task before
 * being named on it. The access tests share a replaced transport: each test sets `access` as the
 * answer to the check, and `sent` collects the bodies of the other requests, which are the writes.
 * So they can tell a patch that was stored from one that is merely handed back.
 */
import { afterAll, beforeEach, expect, test, vi } from 'vitest'
import { httpClient } from '#client/core/http/httpClient.ts'
import type { PreparedRequest } from '#client/core/http/sendByBrowser.ts'
import { rememberSessionUser } from '#client/core/session/sessionUser.ts'
import { ensureRecipientTaskAccess } from '#client/tasks/rules/sharedTaskAccess.ts'
import { isValueRemoved } from '#client/tasks/rules/useTaskRemovalConfirmation.ts'
import type { ConfirmDialogOptions } from '#client/ui/kit/useAppDialogs.ts'
import type { Account } from '#common/account/session.ts'
import type { RecordOf } from '#common/core/records.ts'

// Replacing one status by another loses nothing, while clearing it does. In a list the order does
// not matter: "bea" is missing afterwards, and that counts. An object loses something when one of
// its keys goes.
test.each([
  ['', 'new', false],
  ['todo', 'done', false],
  ['todo', null, true],
  [['ada', 'bea', 'gil'], ['gil', 'ada'], true],
  [['ada'], ['ada', 'bea'], false],
  [{ place: 'Izmir', floor: 2 }, { place: 'Izmir' }, true],
])('from %j to %j something is lost: %s', (before, after, isRemoved) => {
  expect(isValueRemoved(before, after)).toBe(isRemoved)
})

const task = { id: 'tent', workspace_id: 'studio', title: 'Tent', record_revision: '1' } as RecordOf<'Task'>
const { transport } = httpClient
const sent = vi.fn<(body: { patch?: object }) => void>()
let access: object | Error

beforeEach(() => {
  sent.mockClear()
  rememberSessionUser({ id: 'ada', email: 'ada@example.com' } as Account)
  // A write is answered with the task and its patch merged, so the outcome shows what would have
  // been stored.
  httpClient.transport = async (config: PreparedRequest) => {
    const body = JSON.parse(String(config.data)) as { patch?: object }
    const isCheck = config.url!.endsWith('access-check')
    if (isCheck && access instanceof Error) throw access
    if (!isCheck) sent(body)
    const data = isCheck ? access : { status: 'APPLIED', replicated: true, task: { ...task, ...body.patch } }
    return { status: 200, data }
  }
})
afterAll(() => {
  httpClient.transport = transport
})

const allowed = { hasAccess: true, hasSpaceAccess: true, canShare: true }
const locked = { hasAccess: false, hasSpaceAccess: false, canShare: true, isIntern: true }

// The columns are the reason, the answer of the check, the title of the expected question or null
// for none, part of the outcome, and whether something is written. A follower gets a patch to go
// along with a later change, so nothing is sent there.
test.each([
  ['assigned', allowed, null, { allowed: true }, false],
  ['assigned', { ...allowed, hasSpaceAccess: false }, 'Add person to “Tent”?', { allowed: true }, false],
  ['followed', locked, 'Add person to “Tent”?', { accessPatch: { guest_emails: ['bea@example.com'] } }, false],
  ['mentioned', locked, 'Share “Tent”?', { task: { shared_with_emails: ['bea@example.com'] } }, true],
  ['shared', allowed, 'Add person to “Tent”?', { task: { allowed_user_emails: ['bea@example.com'] } }, true],
] as const)('%s with %j: the question is %j', async (reason, answer, title, outcome, isSaved) => {
  access = answer
  const confirm = vi.fn<(options: ConfirmDialogOptions) => Promise<boolean>>(async () => true)
  // The space and the capital letters are there on purpose: the patches expect the normalized
  // address.
  const wish = { task, targetEmail: ' Bea@Example.com', reason, confirm, language: 'en' } as const
  expect(await ensureRecipientTaskAccess(wish)).toMatchObject(outcome)
  expect(confirm.mock.calls.map(([question]) => question.title)).toEqual(title ? [title] : [])
  expect(sent.mock.calls.length > 0).toBe(isSaved)

  confirm.mockResolvedValue(false)
  // After a refusal, only the case that needs no question is still allowed.
  expect((await ensureRecipientTaskAccess(wish)).allowed).toBe(!title)
})

test('whoever may not share a task adds followers all the same, whom that lets in', async () => {
  access = { ...locked, canShare: false }
  const wish = { task, targetEmail: 'bea@example.com', reason: 'followed', confirm: async () => true } as const
  // The exact comparison matters: no `accessPatch` may come back, since following opens the task
  // by itself here.
  expect(await ensureRecipientTaskAccess(wish)).toEqual({ allowed: true, task })
})

test('nobody is mentioned who cannot read it', async () => {
  const mention = () => ensureRecipientTaskAccess({ task, targetEmail: 'bea@example.com', reason: 'mentioned' })
  access = { ...locked, canShare: false }
  await expect(mention()).rejects.toMatchObject({ code: 'MENTION_ACCESS_REQUIRED' })
  // An answer without `hasAccess` says nothing about access, so it counts as a failed check and
  // not as a refusal.
  access = {}
  await expect(mention()).rejects.toMatchObject({ code: 'MENTION_ACCESS_CHECK_FAILED' })
  expect(sent).not.toHaveBeenCalled()
})
