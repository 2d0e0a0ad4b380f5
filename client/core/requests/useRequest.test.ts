import { renderHook } from '@testing-library/react'
import { expect, test, vi } from 'vitest'

async function openWindow() {
  vi.resetModules()
  return import('#client/core/requests/useRequest.ts')
}

test('another window waits while something is saved, but can ask at once what has come of a file', async () => {
  const here = await openWindow()
  for (const family of ['ROLE', 'CRM_EXPORT'] as const)
    void renderHook(() => here.useRequest(family)).result.current.send(() => new Promise(() => {}), {})
  const there = await openWindow()
  const read = (family: 'ROLE' | 'CRM_EXPORT') => renderHook(() => there.useRequest(family)).result.current
  expect(read('ROLE')).toMatchObject({ open: undefined, isElsewhere: true })
  expect(read('CRM_EXPORT')).toMatchObject({ open: { family: 'CRM_EXPORT' }, isElsewhere: false })
})
