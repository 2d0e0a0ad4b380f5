import { act, renderHook } from '@testing-library/react'
import { beforeEach, expect, test, vi } from 'vitest'
import { httpClient } from '#client/core/http/httpClient.ts'
import { RequestError } from '#client/core/http/RequestError.ts'
import { createAppUpdate } from '#client/core/navigation/appUpdate.ts'
import { openRequests } from '#client/core/requests/openRequests.ts'
import { runAccountCleanups } from '#client/core/session/accountCleanup.ts'
import { clearCrmDrafts } from '#client/ui/requests/crmDrafts.ts'
import { useCrmDraft } from '#client/ui/requests/useCrmDraft.ts'

const saved = { title: 'Spring order', amount: '100', currency: 'EUR' }
const open = (fields = saved) =>
  renderHook(standing => useCrmDraft('CRM_RECORD', standing, 'deal'), { initialProps: fields })

beforeEach(clearCrmDrafts)

test('a form shows what others change, but for what the person has typed, and names where both have', () => {
  const { result, rerender } = open()
  act(() => result.current.update('title', 'Summer order'))
  rerender({ title: 'Autumn order', amount: '250', currency: 'EUR' })
  expect(result.current).toMatchObject({
    fields: { title: 'Summer order', amount: '250' },
    changes: { title: 'Summer order' },
    overtaken: ['title'],
  })
  act(() => result.current.discard(['title']))
  expect(result.current.isChanged).toBe(false)
})

test('what was typed outlives the form, and goes with whoever signs out', async () => {
  const first = open()
  act(() => first.result.current.update('amount', '300'))
  first.unmount()
  await act(() => runAccountCleanups({ accountId: '' }))
  expect(open().result.current.fields.amount).toBe('300')
  await act(() => runAccountCleanups({ accountId: '', byChoice: true }))
  expect(open().result.current.fields.amount).toBe('100')
})

test('the browser asks before a reload takes what was typed, also from a form that is closed', () => {
  const mayReload = () => dispatchEvent(new Event('beforeunload', { cancelable: true }))
  const { result, unmount } = open()
  act(() => result.current.update('amount', '300'))
  unmount()
  expect(mayReload()).toBe(false)
  const again = open()
  act(() => again.result.current.discard())
  expect(mayReload()).toBe(true)
})

test('a newer build waits until what was typed is saved or discarded', () => {
  const reload = vi.fn<() => void>()
  const update = createAppUpdate(reload)
  const { result, unmount } = open()
  act(() => result.current.update('amount', '300'))
  unmount()
  update.enterPage('/CRM')
  update.requestSafeReload()
  update.enterPage('/Chat')
  expect(reload).not.toHaveBeenCalled()
  const again = open()
  act(() => again.result.current.discard())
  update.enterPage('/CRM')
  expect(reload).toHaveBeenCalledOnce()
})

test('what was saved is no draft any more, even if the form was closed before anybody knew', async () => {
  const { result, unmount } = open()
  act(() => result.current.update('amount', '300'))
  act(() => void result.current.run(() => Promise.reject(new RequestError('Lost')), {}))
  await vi.waitFor(() => expect(result.current.request.open).toBeDefined())
  expect(result.current).toMatchObject({ isLocked: true, fields: { amount: '300' } })
  const request = result.current.request.open!
  unmount()
  vi.spyOn(httpClient, 'request').mockResolvedValueOnce({ data: { state: 'done' } })
  await openRequests.settle(request)
  expect(open().result.current.isChanged).toBe(false)
})
