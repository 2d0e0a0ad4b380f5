/*
 * Drives useReportAddress inside a router in memory and follows its history backwards.
 */
import { act, render } from '@testing-library/react'
import { createMemoryRouter, RouterProvider } from 'react-router'
import { expect, test } from 'vitest'
import { useReportAddress } from '#client/planning/reports/reportAddress.ts'

test('the way back leads through what somebody has chosen, not through what they have typed', async () => {
  let report!: ReturnType<typeof useReportAddress>
  function Report() {
    // Taken anew on each render, so that the next change compares with the current address.
    report = useReportAddress()
    return null
  }
  const router = createMemoryRouter([{ path: '*', Component: Report }], { initialEntries: ['/Home', '/Reports'] })
  render(<RouterProvider router={router} />)
  // Status and project add an entry each, both searches replace the current one, and the repeated
  // status does nothing. So two steps back lead to the bare /Reports.
  for (const patch of [
    { status: 'overdue' },
    { search: 'k' },
    { search: 'keel' },
    { status: 'overdue' },
    { project: 'p' },
  ])
    await act(async () => report.change(patch))
  const back = () => act(() => router.navigate(-1))
  expect(report).toMatchObject({ status: 'overdue', search: 'keel', project: 'p' })
  await back()
  expect(report).toMatchObject({ status: 'overdue', search: 'keel', project: '' })
  await back()
  expect(router.state.location).toMatchObject({ pathname: '/Reports', search: '' })
})
